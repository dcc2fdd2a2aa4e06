/** The server's side: wild cards come with levels and from the crafting wheel, and each becomes one card. */

import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { grants } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import type { Receipt } from '../glim-cards/api.ts';
import { giveCards, openCards } from '../glim-cards/collection.stand-in.ts';
import { cardWith, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { type WildCard, WildCardServer } from './server.ts';

export const wildCardsOf = keeps('wildCards', () => ({
  held: [] as WildCard[],
  /** What the last ones have become. */
  applied: {} as Record<string, Receipt[]>,
  soFar: 0,
}));

const lifeMs = days(7);
export function giveWildCard(player: Player, type = 'any', expiration = clock.now() + lifeMs): void {
  const own = wildCardsOf(player);
  own.held.push({ id: `wild-${++own.soFar}`, type, expiration });
}
grants(SkuId.WILD_CARD, (player, { amount = 1, subSkuId }) => range(amount).forEach(() => giveWildCard(player, subSkuId)));

const firstLevel = unlockLevelOf(segments.COLLECTIBLES) + 2;
const levelsForOne = 15;
hears(LevelledUp, (player, { level }) => {
  if (level >= firstLevel && (level - firstLevel) % levelsForOne === 0) giveWildCard(player);
});

/** Ids of all that it may become. */
function choiceOf(player: Player, { type }: WildCard): number[] {
  const cards = openCards(player, currentAlbum());
  const plain = cards.flatMap(({ id, type: kind }) =>
    (type === 'ordinary' && kind !== 'SIMPLE') || (type === 'gold' && kind !== 'GOLD') || (type === 'ace' && kind !== 'ACE') ? [] : id,
  );
  const foil = cards.flatMap(({ foilId }) => foilId ?? []);
  return type === 'shiny' ? foil : type === 'beyond' || type === 'any' ? [...plain, ...foil] : plain;
}

/** It becomes the card, once. Whoever asks again is told what it has become. */
export function useWildCard(player: Player, wildCardId: string, cardId: number): Receipt[] {
  const own = wildCardsOf(player);
  if (own.applied[wildCardId]) return own.applied[wildCardId];
  const wild = own.held.find(({ id }) => id === wildCardId) ?? refuse(404, `There is no wild card ${wildCardId}.`);
  if (wild.expiration <= clock.now()) refuse(410, `The time of wild card ${wildCardId} is over.`);
  if (!choiceOf(player, wild).includes(cardId)) refuse(409, `Wild card ${wildCardId} can't become card ${cardId}.`);
  own.held = own.held.filter((other) => other !== wild);
  const cards = giveCards(player, [cardWith(cardId)], { triggerType: 'WILD_CARD' });
  own.applied = { ...Object.fromEntries(Object.entries(own.applied).slice(-9)), [wildCardId]: cards };
  return cards;
}

export const wildCardsStandIn = standIn(WildCardServer, {
  info(player) {
    const { held, soFar } = wildCardsOf(player);
    return soFar > 0 ? { wildCards: held } : {};
  },
  choice(player, { wildCardId }) {
    const wild = wildCardsOf(player).held.find(({ id }) => id === wildCardId) ?? refuse(404, `There is no wild card ${wildCardId}.`);
    return { albumId: currentAlbum(), cardIds: choiceOf(player, wild) };
  },
  apply: (player, { wildCardId, cardId }) => ({ cards: useWildCard(player, wildCardId, cardId) }),
});
