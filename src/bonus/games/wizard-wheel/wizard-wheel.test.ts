import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { type Card, CardDeckHelper } from './cards.ts';

const card = (id: number, selected: boolean): Card => ({ id, selected, cardValue: id % 2 ? 'NEW_SLICE' : 'REMOVE_BAD' });

test('opened cards are those of the whole round, and the next round begins without them', () => {
  const deck = new CardDeckHelper(new Random(1));
  const idsOf = (cards: readonly Card[]) => cards.map(({ id }) => id);
  expect(idsOf(deck.getOpenedCards([card(3, true), card(4, false)], 1))).toEqual([3]);
  expect(idsOf(deck.getOpenedCards([card(5, true)], 0))).toEqual([3, 5]);
  expect(deck.getOpenedCards([], 2)).toEqual([]);
});
