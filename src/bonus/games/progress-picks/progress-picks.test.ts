import { expect, test } from 'vitest';
import { getColourById, isSpecial } from './nuts.ts';
import { getStateName } from './row-climb-states.ts';
import { stairsData } from './stairs.ts';
import { coinsOf } from './toss.ts';

test.each([
  [['WIN', 'COINS', true], 'win', 'win_static'],
  [['WIN', 'WIN_ALL', true], 'win_all', 'win_all_static'],
  [['WIN', 'LOSE', true], 'lose_dim', 'lose_dim'],
  [['DIM', 'COINS', false], 'win_dim', 'win_dim'],
  [['STATIC', 'WIN_ALL', true], 'win_all_static', 'win_all_static'],
  [['CLOSED', 'LOSE', true], 'lose', 'lose'],
  [['CLOSED', 'COINS', false], 'win_lose_dim_static', 'win_lose_dim_static'],
] as const)('a chosen stone %j shows as %s, and later as %s', ([itemState, winType, selected], state, later) => {
  const item = { itemState, winType, selected };
  expect([getStateName(item, true), getStateName(item, true, true)]).toEqual([state, later]);
});

test('each toss begins with how the coins lay', () => {
  const first = coinsOf();
  expect(first.map(({ startState, endState }) => [startState, endState])).toEqual([['sun', 'sun'], ['moon', 'moon'], ['sun', 'sun']]); // prettier-ignore
  expect(coinsOf(0, first).map(({ startState }) => startState)).toEqual(['sun', 'moon', 'sun']);
});

test('the stairs pay the matched one in the end, and nothing where no stair is', () => {
  const data = stairsData({ launchMode: 'SLOT_BONUS' });
  const info = (gameRound: number, picksLeft = 3) => ({ gameRound, picksLeft, seed: 100, stairs: [{ id: 1, prize: 5 }, { id: 2, prize: 8, isMatched: true }] }); // prettier-ignore
  const start = data.buildStartDto({ info: info(1) });
  const wins = [
    data.buildClickDto({ info: info(1), gameOver: false }, start),
    data.buildClickDto({ info: info(7, 2), gameOver: false }, start),
    data.buildClickDto({ info: info(1), gameOver: true }, start),
  ];
  expect(wins.map(({ totalWin, isLostRound }) => [totalWin, isLostRound])).toEqual([[500, false], [0, true], [800, false]]); // prettier-ignore
});

test('nuts have a colour by their kind', () => {
  expect([0, 1, 2, 3, 4, 5, 8, 9].map((kind) => `${getColourById(kind)}${isSpecial(kind) ? '!' : ''}`)).toEqual(
    ['blue', 'teal', 'teal', 'purple', 'crystal!', 'golden!', 'golden!', 'blue'], // prettier-ignore
  );
});
