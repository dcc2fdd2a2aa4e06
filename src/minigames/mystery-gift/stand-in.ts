/** What is in the boxes. */

import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../stand-in/events.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { heldBonuses, holdBonus, settleBonus } from '../../store/user-bonuses/stand-in.ts';
import { winOf } from './model.ts';
import { type BoxOption, MysteryGiftServer } from './server.ts';

const chance = new Random();

type Content = Pick<BoxOption, 'multiplier' | 'isJoker'>;
const contents: readonly Content[] = [
  { multiplier: 1, isJoker: false },
  { multiplier: 3, isJoker: false },
  { multiplier: 1, isJoker: true },
];

/** Stories say what is in which box. */
export const holdMysteryGift = (player: Player, boxes: readonly Content[] = chance.shuffle(contents)): string =>
  holdBonus(player, 'MYSTERY_GIFT', [], { boxes });

export const optionsIn = (player: Player, { bonusInfo }: { readonly bonusInfo?: unknown }): Sent<BoxOption>[] =>
  (bonusInfo as { boxes: readonly Content[] }).boxes.map((box, i) => ({
    ...box,
    index: i,
    baseAmount: Math.round((5 + 4 * i) * usualBet(player)),
  }));

export const mysteryGiftStandIn = standIn(MysteryGiftServer, {
  pick(player, { bonusId, index }) {
    const gift = heldBonuses(player, 'MYSTERY_GIFT').find((bonus) => bonus.bonusId === bonusId);
    if (!gift) return refuse(404, `There is no gift ${bonusId}.`);
    const options = optionsIn(player, gift);
    const picked = options[index] ?? refuse(400, `There is no box ${index}.`);
    settleBonus(player, bonusId);
    grant(player, [item(SkuId.COINS, winOf(options as BoxOption[], picked as BoxOption))]);
    return { options };
  },
});

hears(LevelledUp, (player, { level }) => {
  if (level % 9 === 0) holdMysteryGift(player);
});
