import type { Ask, Host } from '../../../../runtime/host.ts';
import { Ended } from '../../../../runtime/life.ts';
import { int, list, num, type Of } from '../../../../runtime/record.ts';
import { Refused, Unreachable } from '../../../../runtime/server.ts';

/** As the server of each game sends it. */
export const ProgressRecord = { jackpots: list({ index: int, amount: num, currentItemsCount: int, maxItemsCount: int }) };
export type ProgressRecord = Of<typeof ProgressRecord>;

interface ProgressiveJackpotModel {
  readonly jackpotType: number;
  readonly index: number;
  coinsAmount: number;
  /** Items found so far, and how many fill it. */
  currentItemsCount: number;
  readonly maxItemsCount: number;
}
export interface JackpotsProgress<A = unknown> {
  /** In their order. */
  readonly jackpots: readonly ProgressiveJackpotModel[];
  /** With which it was asked for. */
  readonly requested?: A;
}
const emptyProgress: JackpotsProgress<never> = { jackpots: [] };

const isUsable = ({ jackpots }: ProgressRecord) =>
  new Set(jackpots.map(({ index }) => index)).size === jackpots.length &&
  jackpots.every(({ amount, currentItemsCount, maxItemsCount }) => amount >= 0 && currentItemsCount >= 0 && maxItemsCount > 0);

export function buildProgress<A>(record: ProgressRecord | undefined, requested: A): JackpotsProgress<A> {
  if (!record || !isUsable(record)) return emptyProgress;
  const models = record.jackpots.map(({ index, amount, currentItemsCount, maxItemsCount }) => {
    return { jackpotType: index, index, coinsAmount: amount, currentItemsCount, maxItemsCount };
  });
  return { jackpots: models.toSorted((a, b) => a.index - b.index), requested };
}

/** Nothing but an empty progress when the server cannot tell. */
export async function getProgress<A>(host: Host, api: Ask<A, ProgressRecord>, asked: A): Promise<JackpotsProgress<A>> {
  try {
    return buildProgress(await host.wait(api.ask(host, asked)), asked);
  } catch (error) {
    if (error instanceof Ended || !(error instanceof Refused || error instanceof Unreachable)) throw error;
    host.report(error);
    return emptyProgress;
  }
}
