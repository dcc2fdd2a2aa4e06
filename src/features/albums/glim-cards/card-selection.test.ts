import { expect, test } from 'vitest';
import { CardSelectionItemModel } from './card-selection.ts';

test.each([
  { held: 1, taps: '++', selected: 0, left: 1 },
  { held: 5, taps: '++++++', selected: 4, left: 1 },
  { held: 5, taps: '+--+', selected: 1, left: 4 },
])('of $held copies, $taps selects $selected', ({ held, taps, selected, left }) => {
  const card = new CardSelectionItemModel({ count: held, isPuzzleCard: false, isV2Card: false, isGold: false }, 0, 1);
  for (const tap of taps) card[tap === '+' ? 'addCard' : 'subtractCard']();
  expect([card.selectedCardCount, card.cardModel.count]).toEqual([selected, left]);
});
