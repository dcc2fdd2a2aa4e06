import { shareOf } from '../../../runtime/numbers.ts';
import type { BetBoosterModel } from './server.ts';

export const isFreeSpinsEligible = ({ boostFreeSpinsMachineIds }: BetBoosterModel, machine: number): boolean =>
  boostFreeSpinsMachineIds.includes(machine);

export const isValid = ({ endTime, boostPercent, spinsLeft, winsLeft }: BetBoosterModel, now: number): boolean =>
  endTime > now && boostPercent !== 0 && (spinsLeft !== 0 || winsLeft !== 0);

/** The part that is left, of spins or else of wins. */
export function progressOf({ spinsLeft, winsLeft, spinsUsage, winsUsage }: BetBoosterModel): number {
  const [left, max] = spinsLeft > 0 ? [spinsLeft, spinsUsage.max] : [winsLeft, winsUsage?.max ?? 0];
  return shareOf(left, max, 1);
}
