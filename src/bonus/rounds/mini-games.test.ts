/*
 * Checks what the readers of the mini games make of an answer, as one table and one shared test
 * body. Each row names a case, the reader, a sparse raw answer and the part of the result that
 * matters. The raw answer goes through `readRoundAnswer` first, so a row depends on that parsing
 * as well as on the reader. No state is shared between rows, so their order is free.
 */
import { expect, test } from 'vitest';
import { type RoundAnswer, readRoundAnswer } from './api.ts';
import { miniGame265, miniGame275, miniGame295, miniGame321, miniGame355, miniGame573, miniGame645, restore40 } from './mini-games.ts';

/**
 * `answer` is a plain object and not a `RoundAnswer`, so a row may leave out fields or give the
 * room as `'2'`. `shows` need hold just the fields in question.
 */
type Case = readonly [what: string, read: (answer: RoundAnswer) => object, answer: object, shows: object];

// The expected numbers follow from small sums. For 321, three icons cost three of five picks and
// the -2 brings two, so 5 - 3 + 2 = 4. For 275, room 2 forgives 3 fails, and one icon leaves 2
// picks. For 40, the values 5, 0 and 7 run up to totals of 5, 5 and 12. The 295 row with two
// flowers expects 22 zeros after them, since a board has at least 24 places.
test.each<Case>([
  [
    '265: one icon is not the end',
    miniGame265.click,
    { userSelection: 3, levelAmount: -2, icons: [1] },
    { lantern: 3, type: 'PICKS', amount: 2, last: false },
  ],
  [
    '265: the last pick opens all',
    miniGame265.click,
    { levelAmount: 5.5, icons: [5, -1] },
    { type: 'FREE_SPINS', amount: 5, last: true, types: ['FREE_SPINS', 'PICKS'] },
  ],
  [
    '265: "False" is a fresh game',
    miniGame265.restore,
    { additionalValues: { IS_BONUS_GAME_RESTORED: 'False' }, values: [4] },
    { picks: 4, freeSpins: 0 },
  ],
  [
    '265: after a break',
    miniGame265.restore,
    { icons: [7, 2], values: [3, -1], bonusMaxLevel: 4, bonusWinSum: 3 },
    { picks: 2, freeSpins: 3, lanterns: [7, 2], icons: [3, 1], types: ['FREE_SPINS', 'PICKS'] },
  ],
  [
    '275: choosing a room',
    miniGame275,
    { additionalValues: { FAILS: [1, 2, 3], NUMBER_OF_ROOM: 2 } },
    { roundType: 'SELECTOR', picks: 3, icons: [1, 2, 3], lastSelection: 2, totalWin: 0 },
  ],
  [
    '275: picking in it',
    miniGame275,
    { additionalValues: { FAILS: [1, 2, 3], NUMBER_OF_ROOM: '2' }, icons: [8], values: [50], amount: 50 },
    { roundType: 'PICKER', picks: 2, icons: [50], userSelections: [8], totalWin: 50 },
  ],
  [
    '295: a short board is filled up',
    miniGame295.click,
    { zIcons: [{ value: 9 }, { value: -2 }] },
    { icons: [9, -2, ...Array(22).fill(0)] },
  ],
  [
    '295: as many dimmed states as entries',
    miniGame295.click,
    { levelAmount: -2, zIcons: [{ value: 9 }, { value: -2 }, { value: -1 }] },
    { flowerType: 'WIN_MULTIPLIER', dimmedStates: ['dim_rpoints', 'dim_rmultiplier', 'dim_rpicks'] },
  ],
  [
    '295: after a break',
    miniGame295.restore,
    { icons: [9, -2, 0], additionalValues: { RESTORE_CHOISES: ['4', 5, 6] } },
    { selectedIndexes: [4, 5, 6], selectedStates: ['rpoints', 'rmultiplier', 'rpicks'] },
  ],
  [
    '321: a character brings picks',
    miniGame321.click,
    { values: [2], icons: [1] },
    { finished: false, boxType: 'WIN_PICKS', characterIndex: 2 },
  ],
  [
    '321: the end without a big win',
    miniGame321.click,
    { levelAmount: 10, icons: [10, 0], values: [2] },
    { finished: true, isBigWin: false, boxType: 'WIN_POINTS', characterIndex: -1 },
  ],
  ['321: picks left after a break', miniGame321.restore, { icons: [500, -2, 0] }, { picks: 4, selectedIndexes: [] }],
  ['355: both lists are needed', miniGame355, { additionalValues: { STATE_ITEMS: [1] } }, { selectedIndex: -1, icons: [] }],
  [
    '355: a choice',
    miniGame355,
    { additionalValues: { STATE_ITEMS: [1, 0], IS_USER_CHOISE_IN_NEW_LEVEL: [0, 6] } },
    { selectedIndex: 6, icons: [1, 0] },
  ],
  [
    '40: lists of different lengths have no history',
    restore40,
    { values: [5], icons: [1, 2], additionalValues: { FAILS: [3], NUMBER_OF_ROOM: 0 } },
    { bonusRoom: 0, pickHistory: [], failsCount: 3 },
  ],
  [
    '40: the total runs along',
    ({ ...answer }) => restore40(answer).pickHistory,
    { values: [5, 0, 7], icons: [1, 2, 3] },
    [{ totalWin: 5 }, { totalWin: 5, isWin: false }, { totalWin: 12, selection: 3 }],
  ],
  ['573: both sides begin with three lives', miniGame573.restore, { bonusLevel: 1 }, { jackLifes: 3, giantLifes: 3, icons: [] }],
  [
    '573: if both fall, the hero has lost',
    miniGame573.click,
    { values: [1, 2], userSelection: 1, additionalIcons: [0, 0] },
    { state: 'JACK_LOSE', winType: 2 },
  ],
  ['573: no end before the board is open', miniGame573.click, { values: [1], additionalIcons: [0, 2] }, { state: 'CONTINUE', winType: 1 }],
  [
    '645: between two games',
    miniGame645,
    { userChoices: [2, 1, 4, 0], userSelection: 9 },
    { solvedGames: [2, 4], roundType: 'LOBBY', lastSelection: 9 },
  ],
  ['645: within a game', miniGame645, { userChoices: [2, 1, 4] }, { solvedGames: [2], roundType: 'GAME', lastSelection: 4 }],
])('machine %s', (_, read, answer, shows) => {
  // `read` is called without its object, so a method such as `miniGame265.click` must not use
  // `this`. `toMatchObject` ignores further fields of the result, but an array must have the
  // expected length, so `icons: []` does assert an empty list.
  expect(read(readRoundAnswer(answer))).toMatchObject(shows);
});
