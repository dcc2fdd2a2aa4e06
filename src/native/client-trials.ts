/**
 * A new version of the game may break only while it runs, and take the app with it. Its starts are counted until it has
 * shown its first screen:
 *
 *   new ──start──▶ 1, 2, 3 ──next start──▶ given up: another one plays until there is a newer one
 *                  └──first screen──▶ runs
 */

import { compareVersions } from '../runtime/server/version.ts';

const key = 'client_trials';
/** The player or the phone may have cut one or two short. */
const mostStarts = 3;

type Trials = Readonly<Record<string, number | 'runs'>>;
const read = () => JSON.parse(localStorage.getItem(key) ?? '{}') as Trials;
const note = (version: string, trial: Trials[string]) => localStorage.setItem(key, JSON.stringify({ ...read(), [version]: trial }));

/** Starts without a first screen. A version that has once shown one has none: whatever ends its starts, it is not broken. */
function startsOf(version: string): number {
  const trial = read()[version] ?? 0;
  return trial === 'runs' ? 0 : trial;
}

export const isGivenUp = (version: string): boolean => startsOf(version) >= mostStarts;

export function countStart(version: string): void {
  if (read()[version] !== 'runs') note(version, startsOf(version) + 1);
}

/** The start may end here, but not because of this version. */
export function forgiveStart(version: string): void {
  if (startsOf(version) > 0) note(version, startsOf(version) - 1);
}

/** The player wants to have it, whatever has happened. */
export const tryAnew = (version: string): void => note(version, 0);

/** It has shown its first screen. Older versions will not be played again. */
export function noteItRuns(version: string): void {
  const newer = Object.entries(read()).filter(([other]) => compareVersions(other, version) > 0);
  localStorage.setItem(key, JSON.stringify({ ...Object.fromEntries(newer), [version]: 'runs' }));
}
