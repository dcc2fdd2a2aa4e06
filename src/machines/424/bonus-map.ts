import { own, type Spin } from '../../machine/answer.ts';
import { byKey, flag, int, list } from '../../runtime/record.ts';

/** Where the player stands on the map, and what lies there. Positions count from 1; at step 0 the ship waits before the first. */

const startGameMapConfig = own('mapConfig', {
  allPositionsCount: int,
  fsPositions: list(int),
  redBonusPositions: list(int),
  blueBonusPositions: list(int),
  /** By free-spin position. */
  freeSpins: byKey(int),
  modeIds: byKey(int),
});
export type MapConfig = ReturnType<typeof startGameMapConfig>;
export const mapConfigIn = (spin: Spin): MapConfig => startGameMapConfig(spin.opening ?? spin);

/** Some servers may know nothing of it. Then there is no map. */
export const hasMap = (spin: Spin): boolean => mapConfigIn(spin).allPositionsCount > 0;

export const getCurrentMapStep = own('mapStep', int);
export const isReceivedExtraFs = own('receivedExtraFs', flag);
/** What bonus rounds have added to free-spin positions. */
export const extraFsValuesIn = own('extraFreeSpins', byKey(int));

/** After the last position the map begins anew. */
const nextPosition = (step: number, { allPositionsCount }: MapConfig): number => (step % allPositionsCount) + 1;

/** Of the game that waits at the next position. */
export function getNextMapModeId(step: number, config: MapConfig): number {
  const next = nextPosition(step, config);
  if (config.redBonusPositions.includes(next)) return 0;
  if (config.blueBonusPositions.includes(next)) return 1;
  const mode = config.fsPositions.includes(next) ? config.modeIds[next] : undefined;
  if (mode === undefined) throw new Error('BonusMapComponent. nextModeIndex is invalid');
  return mode;
}

export const freeSpinsAt = (position: number, { freeSpins }: MapConfig, extra: Readonly<Record<string, number>>): number =>
  (freeSpins[position] ?? 0) + (extra[position] ?? 0);

/** The first one after this step, or 0. */
export const nextFreeSpinPosition = (step: number, { fsPositions }: MapConfig): number => fsPositions.find((each) => each > step) ?? 0;

/** So many positions stay in view beyond the one at which the strip begins. */
const inView = 4;
const upToEnd = (position: number, all: number) => (all < position + inView ? all - inView : position);

/** The position at which the strip begins; 0: at its start. */
export const anchorFor = (step: number, { allPositionsCount }: MapConfig): number => (step ? upToEnd(step, allPositionsCount) : 0);

/** The same so that a free-spin position further on is in view, too. */
export function anchorAfterBonus(step: number, freeSpinPosition: number, { allPositionsCount }: MapConfig): number {
  const near = freeSpinPosition - step >= inView ? freeSpinPosition - inView : step;
  return allPositionsCount < freeSpinPosition + inView ? allPositionsCount - inView : near;
}

/** The ship's way onto a position: its first, between bonuses, or from or onto free spins. */
export const transitionTo = (step: number, { fsPositions }: MapConfig): 0 | 1 | 2 =>
  step - 1 === 0 ? 0 : fsPositions.includes(step) || fsPositions.includes(step - 1) ? 2 : 1;

export const winKindOf = (position: number, { fsPositions, redBonusPositions }: MapConfig): 0 | 1 | 2 =>
  fsPositions.includes(position) ? 2 : redBonusPositions.includes(position) ? 0 : 1;
