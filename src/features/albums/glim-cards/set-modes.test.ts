import { expect, test } from 'vitest';
import type { Card } from './album.ts';
import { headerPanelMode, setHeader } from './set-modes.ts';

/** So many of its cards the player has on foil; without a number, none of them comes so. */
const setWith = (setType: 'REGULAR' | 'CLAN', onFoil?: number, isBranded = false) => ({
  setType,
  isBranded,
  isFinished: true,
  cards: Array.from({ length: 3 }, (_, i) => ({ type: 'SIMPLE', shinyVersionInfo: onFoil === undefined ? undefined : { id: i, count: Number(i < onFoil) } })) as Card[], // prettier-ignore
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
