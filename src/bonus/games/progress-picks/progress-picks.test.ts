import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { Play, Preview } from '../../api.ts';
import { getColourById, isSpecial } from './nuts.ts';
import { getStateName } from './row-climb-states.ts';
import { stairsData } from './stairs.ts';
import { stairs } from './stand-in.ts';
import { coinsOf } from './toss.ts';
import { NutsAnswer, nutsData } from './tries.ts';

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
  expect(first.map(({ startState, endState }) => [startState, endState])).toEqual([
    ['sun', 'sun'],
    ['moon', 'moon'],
    ['sun', 'sun'],
  ]);
  expect(coinsOf(0, first).map(({ startState }) => startState)).toEqual(['sun', 'moon', 'sun']);
});

test('each toss leads up the stairs or costs a lantern, and who comes back finds them as they were', () => {
  const random = new Random(3);
  const game = stairs.begin(random);
  const told = () => ({ gameOver: stairs.prize(game) !== undefined, ...stairs.tell(game, 100, 0) });
  const restored = () => stairsData({ launchMode: 'SLOT_BONUS' }).buildStartDto(reader(Preview)(told(), 'a test'));
  const data = stairsData({ launchMode: 'SLOT_BONUS' });
  const start = data.buildStartDto(reader(Preview)(told(), 'a test'));
  let { coins } = start.data;
  while (!stairs.prize(game)) {
    stairs.play(game, 0, random);
    const click = data.buildClickDto(reader(Play)(told(), 'a test'), start);
    const { livesLeft, gameRound, totalWin } = restored();
    expect(click).toMatchObject({ livesLeft, gameRound, totalWin });
    expect(click.data.coins.map(({ startState }) => startState)).toEqual(coins.map(({ endState }) => endState));
    ({ coins } = click.data);
    expect(coins.filter(({ endState }) => endState === 'sun')).toHaveLength(game.suns);
  }
  expect(restored().totalWin).toBeGreaterThan(0);
});

test('the stairs pay the matched one in the end, and nothing where no stair is', () => {
  const data = stairsData({ launchMode: 'SLOT_BONUS' });
  const combinations = [
    { combinationId: 1, rewards: [{ value: 5 }] },
    { combinationId: 2, complete: true, rewards: [{ value: 8 }] },
  ];
  const wins = [
    { gameRound: 1, picksLeft: 3 },
    { gameRound: 7, picksLeft: 2 },
    { gameRound: 1, picksLeft: 3, gameOver: true },
  ].map(({ gameOver, ...info }) => data.buildClickDto(reader(Play)({ combinations, gameOver, info }, 'a test'), { bet: 100 }));
  expect(wins.map(({ totalWin, isLostRound }) => [totalWin, isLostRound])).toEqual([
    [500, false],
    [0, true],
    [800, false],
  ]);
});

test('a nut has brought what the win has grown by, also where the server does not tell what grows in its place', () => {
  const nut = (itemId: number, kind: number) => ({ itemId, info: { feature: String(kind) } });
  const read = (told: object) => reader(NutsAnswer)(told, 'a test');
  const { buildStartDto, buildClickDto } = nutsData();
  const start = buildStartDto(read({ items: [nut(2, 8), nut(0, 3)], info: { picksLeft: 6 } }));
  expect(start).toMatchObject({ state: 'START', nuts: [3, 0, 8, 0, 0, 0, 0, 0, 0], triesLeft: 6 });
  const [first, last] = [
    { selectedItems: [nut(2, 8)], info: { roundId: 1, picksLeft: 1, totalWin: 900 } },
    { selectedItems: [nut(2, 8), nut(0, 3)], info: { roundId: 2, picksLeft: 0, totalWin: 1000 }, gameOver: true, roundId: 1 },
  ].map((told) => buildClickDto(read(told)));
  expect(first).toMatchObject({ state: 'CLICK', broken: { id: 2, kind: 8, win: 900 } });
  expect(last).toMatchObject({ state: 'FINISH', broken: { id: 0, kind: 3, win: 100 }, totalWin: 1000, roundId: 1 });
});

test('nuts have a colour by their kind', () => {
  expect([0, 1, 2, 3, 4, 5, 8, 9].map((kind) => `${getColourById(kind)}${isSpecial(kind) ? '!' : ''}`)).toEqual([
    'blue',
    'teal',
    'teal',
    'purple',
    'crystal!',
    'golden!',
    'golden!',
    'blue',
  ]);
});
