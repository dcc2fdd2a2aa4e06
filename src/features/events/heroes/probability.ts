/** How likely a spin finds hero coins: the higher the bet, the likelier. */

import { clamp } from '../../../runtime/numbers.ts';
import type { ProbabilityData } from './server.ts';

/** Below it a difference of bets is none. */
export const epsilon = 1e-6;

/** From 0 to 1. */
function calcRelativePositionInBetRange(bet: number, lowest: number, highest: number): number {
  const clamped = clamp(bet, lowest, highest);
  if (Math.abs(highest - lowest) < epsilon) return clamped <= lowest ? 0 : 1;
  return (clamped - lowest) / (highest - lowest);
}

type Points = ProbabilityData['probabilityDataPoints'];
const endsOf = (points: Points) => [points[0]!, points.at(-1)!] as const;

/** For the symbols that run past. */
export function calculateFakeReelsProbability(
  totalBet: number,
  { probabilityDataPoints, frMultiplier }: Pick<ProbabilityData, 'probabilityDataPoints' | 'frMultiplier'>,
): number {
  const [first, last] = endsOf(probabilityDataPoints);
  const position = calcRelativePositionInBetRange(totalBet, first.totalBet, last.totalBet);
  return (first.probability + (last.probability - first.probability) * position) * frMultiplier;
}

/** How full the bar of the widget is, from 0.1 to 1. With the highest bet that the player may choose it is full. */
export function calculateWidgetIndicatorProbability(
  totalBet: number,
  { probabilityDataPoints }: Pick<ProbabilityData, 'probabilityDataPoints'>,
  maxTotalBet: number,
): number {
  const [{ totalBet: lowest }, last] = endsOf(probabilityDataPoints);
  if (lowest > maxTotalBet) return 1;
  const highest = maxTotalBet > epsilon ? Math.min(last.totalBet, maxTotalBet) : last.totalBet;
  return 0.1 + 0.9 * calcRelativePositionInBetRange(totalBet, lowest, highest);
}
