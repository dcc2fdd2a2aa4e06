import { isSameData } from '../../runtime/same-data.ts';
import type { Bet } from './server.ts';

/** A raise of the bet that switches a feature on. */
export interface Antebet {
  readonly key: string;
  readonly value: unknown;
  readonly featureName: string;
}
interface AntebetModel extends Antebet {
  /** Percent of the base bet. */
  readonly factor: number;
}
export interface BetModel {
  readonly totalBet: number;
  readonly baseBet: number;
  readonly token: string;
  readonly antebetModels: readonly AntebetModel[];
}

export const betModelOf = (
  { totalBet, baseBet, token, antebets, antebetFactors }: Bet,
  names: Readonly<Record<string, string>>,
): BetModel => ({
  totalBet,
  baseBet: baseBet || totalBet,
  token: token || String(totalBet),
  antebetModels: Object.entries(antebets).map(([key, value]) => ({
    key,
    value,
    factor: 100 * (antebetFactors[key] ?? 0),
    featureName: names[key] ?? '',
  })),
});

/** A bet may also name those that it is played without. */
export const isAntebetOn = ({ value }: Antebet): boolean => value !== false;

const byKey = (antebets: readonly Antebet[]) => antebets.toSorted((a, b) => a.key.localeCompare(b.key));
const isSameText = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** Order and letter case don't matter. */
export function areAntebetsEqual(some: readonly Antebet[] | undefined, others: readonly Antebet[] | undefined): boolean {
  if (some === others) return true;
  if (!some || !others || some.length !== others.length) return false;
  const sorted = byKey(others);
  return byKey(some).every(({ key, value, featureName }, i) => {
    const other = sorted[i]!;
    return isSameText(key, other.key) && isSameText(featureName, other.featureName) && isSameData(value, other.value);
  });
}
