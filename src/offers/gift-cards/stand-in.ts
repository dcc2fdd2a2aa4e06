import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { shared } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { GiftCardServer } from './server.ts';

/** Cards for trying it out: each is good once, for whoever comes first. */
const cards: Readonly<Record<string, { readonly amount: number; readonly endsAt?: number }>> = {
  'SUNNY-HARBOUR': { amount: 5 },
  'LUCKY-LAGOON': { amount: 10 },
  'PAPER-BOAT': { amount: 25 },
  'OLD-ANCHOR': { amount: 5, endsAt: Date.UTC(2024, 0, 1) },
};
const usedCards = shared('usedGiftCards', (): Record<string, number> => ({}));

/** Bought for a player on a partner's site: `giftCardsOf(player).waiting = { code: 'FOR-YOU', amount: 5 }`. */
export const giftCardsOf = keeps('giftCards', () => ({ waiting: undefined as { code: string; amount: number } | undefined }));

function cardFor(player: Player, code: string): number {
  const { waiting } = giftCardsOf(player);
  if (waiting?.code === code) return waiting.amount;
  const card = Object.hasOwn(cards, code) ? cards[code]! : refuse(1, 'There is no such gift card.');
  if (card.endsAt !== undefined && card.endsAt < clock.now()) refuse(3, 'This gift card has expired.');
  if (usedCards()[code]) refuse(2, 'This gift card has been used.');
  return card.amount;
}

export const giftCardStandIn = standIn(GiftCardServer, {
  info: (player, { giftCardCode }) => ({ glimBucksAmount: cardFor(player, giftCardCode) }),
  collect(player, { giftCardCode }) {
    const glimBucksAmount = cardFor(player, giftCardCode);
    if (giftCardsOf(player).waiting?.code === giftCardCode) giftCardsOf(player).waiting = undefined;
    else usedCards()[giftCardCode] = player.id;
    grant(player, [item(SkuId.GLIM_BUCKS, glimBucksAmount)]);
    return { glimBucksAmount };
  },
  pending: (player) => ({ giftCardCode: giftCardsOf(player).waiting?.code, source: 'PARTNER' }),
});
