import { type Spin } from '../../machine/answer.ts';
import { type ConfigTrigger, configTriggersIn, multipliersBehind } from '../../machine/wire/config-triggers.ts';
import { betRangesIn } from '../../machine/wire/records.ts';

/** A jackpot is worth the one multiplier to which both itself and the range of the bet lead. */
export function getMultiplier(jackpotId: number, configTriggers: readonly ConfigTrigger[], betRangeId: number): number | undefined {
  const ofJackpot = multipliersBehind(configTriggers, 'PROGRESSIVE_FEATURE', jackpotId);
  const ofRange = multipliersBehind(configTriggers, 'TOTAL_BET_RANGE', betRangeId);
  return ofRange.find(({ featureId }) => ofJackpot.some((each) => each.featureId === featureId))?.value;
}

/** Each range begins with such a total bet. Their ids count from 1. */
export const getCurrentBetRangeId = (ranges: readonly number[], totalBet: number): number =>
  Math.max(1, ranges.filter((from) => from <= totalBet).length);

/** Of our own server, for each jackpot and range. */
export const betRanges = [0, 5000, 20_000] as const;
export const multipliers = [
  [20, 25, 30],
  [100, 120, 150],
  [1000, 1200, 1500],
] as const;

/** As the answers tell it, if they do. Without one it is what our server gives. */
export function jackpotMultiplier(jackpotId: number, totalBet: number, spin?: Spin): number | undefined {
  if (!spin) return multipliers[jackpotId]?.[getCurrentBetRangeId(betRanges, totalBet) - 1];
  const first = spin.opening ?? spin;
  return getMultiplier(jackpotId, configTriggersIn(first), getCurrentBetRangeId(betRangesIn(first), totalBet));
}
