/*
 * Checks how an answer of the server becomes the items and the amount that a pick round shows. The
 * same answer is read differently at start, restore, click and finish, so most tests name the
 * moment together with what they expect.
 */
import { expect, test } from 'vitest';
import { pickRoundStep, readRoundAnswer, type RoundMoment } from './api.ts';

const shown = (state: RoundMoment, answer: object) =>
  pickRoundStep(readRoundAnswer(answer), state).items.map(({ id, itemState, value }) => `${id} ${itemState} ${value}`);

// At the end, values go by item and not by pick: item 4 reads the fifth value, 0, and loses. Item
// 1 is missing from the result because it was opened by an earlier pick.
test('at the end the last pick opens, and dimmed all that nobody has picked', () => {
  const answer = { userSelection: 4, userChoices: [1, 4], values: [5, 10, -1, 0, 0] };
  expect(shown('finish', answer)).toEqual(['0 dim_win 5', '2 dim_lose -1', '3 dim_lose 0', '4 lose 0']);
});

test.each([
  { state: 'start', shows: [], why: 'nothing is open yet' },
  { state: 'restore', shows: ['3 win 20', '0 win 5'], why: 'all picks, in their order' },
  { state: 'click', shows: ['0 win 5'], why: 'only the new one' },
  { state: 'finish', answer: { userChoices: undefined }, shows: [], why: 'an answer without choices' },
] as const)('in "$state" the board shows $why', ({ state, shows, ...more }) => {
  // Before the end, values follow the order of userChoices: 20 belongs to item 3 and 5 to item 0.
  expect(shown(state, { userSelection: 0, userChoices: [3, 0], values: [20, 5], ...('answer' in more && more.answer) })).toEqual(shows);
});

// At the end the amount is worked back from the total: 3000 / 3 = 1000. A multiplier of 0 must not
// divide, and leaves 3000.
test.each([
  { state: 'click', multiplayer: 3, amount: 500 },
  { state: 'finish', multiplayer: 3, amount: 1000 },
  { state: 'finish', multiplayer: 0, amount: 3000 },
] as const)('$state counts $amount before the multiplier $multiplayer', ({ state, multiplayer, amount }) => {
  expect(pickRoundStep(readRoundAnswer({ amount: 500, totalWin: 3000, multiplayer }), state).amount).toBe(amount);
});

test('a server may tell only what items hold, and not where they lie', () => {
  const holds = (winType: string, value: number) => ({ prizeWins: [{ winType, value }] });
  const answer = readRoundAnswer({
    userSelection: 1,
    totalWin: 700,
    bonusItemInfo: {
      restoringItems: [holds('COINS', 300)],
      pickedItems: [holds('COINS', 400)],
      dimmedItems: [holds('COINS', 900), { prizeWins: [] }],
    },
  });
  // The set holds the items already taken, 0 and 1, so the dimmed ones get the next free places, 2
  // and 3. One without prizes counts as lost, with value 0.
  const at = (state: RoundMoment) => {
    const { items, amount } = pickRoundStep(answer, state, new Set([0, 1]));
    return [amount, ...items.map(({ id, itemState, value }) => `${id} ${itemState} ${value}`)];
  };
  expect((['start', 'restore', 'click', 'finish'] as const).map(at)).toEqual([
    [700],
    [700, '0 win 300'],
    [700, '1 win 400'],
    [700, '1 win 400', '2 dim_win 900', '3 dim_lose 0'],
  ]);
});
