import { expect, test } from 'vitest';
import { reader } from '../../../runtime/record.ts';
import { albumOf, type Card } from './album.ts';
import { AlbumConfig, AlbumState } from './server.ts';
import { evolutionPrizeOf, foilOf, headerPanelMode, setHeader } from './set-modes.ts';

/** So many of its cards the player has on foil; without a number, none of them comes so. */
const setWith = (setType: 'REGULAR' | 'CLAN', onFoil?: number, isBranded = false) => ({
  setType,
  isBranded,
  isFinished: true,
  cards: Array.from({ length: 3 }, (_, id) => ({
    type: 'SIMPLE',
    comesOnFoil: onFoil !== undefined,
    shinyVersionInfo: onFoil !== undefined && id < onFoil ? { id, count: 1 } : undefined,
  })) as Card[],
});

test.each([
  [setWith('REGULAR', 1), true, true, 'CLAN'],
  [setWith('CLAN', 1), false, true, 'EVOLUTION'],
  [setWith('CLAN', 1), false, false, 'REGULAR_IN_CLAN_ALBUM'],
  [setWith('REGULAR', 1), false, false, 'REGULAR_IN_EVOLUTION_ALBUM'],
  [setWith('REGULAR', 0), false, false, 'REGULAR'],
  [setWith('REGULAR'), false, false, 'REGULAR'],
] as const)(
  'set %# in the list, with the clan filter %s and foil %s, is shown as %s',
  (set, isClanSetFilterOn, isEvolutionModeOn, mode) => {
    expect(headerPanelMode(set, { isClanSetFilterOn, isEvolutionModeOn })).toBe(mode);
  },
);

test.each([
  [setWith('CLAN', 3, true), 'ClansCompleted'],
  [setWith('REGULAR', 3, true), 'BrandedCompleted'],
  [setWith('REGULAR', 3), 'ShinyAllCompleted'],
  [setWith('REGULAR', 2), 'ShinyRegularCompleted'],
  [setWith('REGULAR'), 'RegularCompleted'],
  [{ ...setWith('CLAN', 3, true), isFinished: false }, 'Collecting'],
] as const)('full set %# has the head %s', (set, header) => {
  expect(setHeader(set)).toBe(header);
});

test.each([
  [2, 500],
  [3, 0],
  [undefined, 0],
])('with %s of three cards on foil, those still bring %i coins', (onFoil, coins) =>
  expect(evolutionPrizeOf({ ...setWith('REGULAR', onFoil), evolutionReward: 500 })).toBe(coins),
);

const foil = { id: 51, count: 1 };
test.each([
  ['all cards where the server marks none, also those that the player lacks', [{}, {}, {}], true, { held: 1, all: 3 }],
  ['those that the server marks', [{ isShinable: true }, {}, { isShinable: true }], true, { held: 1, all: 2 }],
  ['no card that always shines', [{}, {}, { type: 'SHINY' }], true, { held: 1, all: 2 }],
  ['nothing in an album without a second milestone', [{}, {}, {}], false, undefined],
])('on foil come %s', (_, cards, hasSecondMilestone, expected) => {
  const config = reader(AlbumConfig)({ id: 60, sets: [{ id: 1, cards: cards.map((card, i) => ({ id: i + 1, ...card })) }] });
  const state = reader(AlbumState)({ cards: [{ id: 1, count: 2, shinyVersionInfo: foil }] });
  expect(foilOf(albumOf(config, state, [], hasSecondMilestone).sets[0]!)).toEqual(expected);
});
