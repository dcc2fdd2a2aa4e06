import { expect, test } from 'vitest';
import { reader } from '../../../runtime/record.ts';
import { type BonusGameStartData, Play } from '../../api.ts';
import { modeByCombination, modeByRoute } from './mode-models.ts';

const game: BonusGameStartData = { guid: '1', skinId: 587, type: 'CoronationBanners', launchMode: 'SLOT_BONUS' };
const answer = (complete: readonly boolean[], totalBetValue: unknown = 500) =>
  reader(Play)({
    selectedItems: [
      { itemId: 3, info: { selected: true } },
      { itemId: 4, info: { selected: false } },
    ],
    combinations: complete.map((isWon, i) => ({
      complete: isWon,
      rewards: [{ info: { amount: 10 + i, fsMode: i, routeId: String(i + 5), totalBetValue } }],
    })),
  });

test('by combination the first that has won counts, by route the last', () => {
  const won = answer([false, true, true]);
  expect(modeByCombination(game, won)).toMatchObject({ chosenItem: 3, reward: { freeSpins: 11, freeSpinMode: 1, totalBetValue: 500 } });
  expect(modeByRoute(game, won)).toMatchObject({
    chosenItem: 3,
    reward: { freeSpins: 12, freeSpinMode: 7, totalBetValue: 0 },
    amounts: [10, 11, 12],
  });
});

test('a total bet that is no number is none, and the free spins are won all the same', () => {
  expect(modeByCombination(game, answer([true], 'all'))).toMatchObject({ reward: { freeSpins: 10, totalBetValue: 0 } });
});

test('without a won combination there is no reward', () => {
  expect([modeByCombination(game, answer([false])).reward, modeByRoute(game, answer([])).reward]).toEqual([undefined, undefined]);
});
