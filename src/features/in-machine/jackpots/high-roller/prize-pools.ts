import { clock } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Observable } from '../../../../runtime/observable.ts';
import { after } from '../../../../runtime/signal.ts';
import { shared } from '../../../../runtime/turns.ts';
import { HighRollerJackpot } from './api.ts';
import { HighRollerServer, type JackpotInfo, PrizePoolsChanged } from './server.ts';

const [updateMs, cooldownMs] = [60_000, 10_000];
/** Everybody hears of a change at the same moment; they don't all ask at that moment. */
const spreadMs = 3000;

/** The largest pool of each jackpot. */
export type PrizePools = Observable<ReadonlyMap<string, number>>;

const largestOf = ({ betRanges }: JackpotInfo) =>
  Math.max(...betRanges.flatMap(({ prizePools }) => prizePools.map(({ amount }) => amount)));

/** Kept fresh while the host lives. */
export function prizePools(host: Host, jackpotConfigIds: readonly string[]): PrizePools {
  const pools: PrizePools = new Observable<ReadonlyMap<string, number>>(new Map());
  let updatedAt = -Infinity;
  let stopTimer = () => {};

  const fetchPools = shared(host, async (me) => {
    stopTimer();
    try {
      const jackpots = await me.ask(HighRollerServer.info, { jackpotConfigIds: [...jackpotConfigIds] });
      if (jackpots.length === 0) return;
      updatedAt = clock.now();
      pools.value = new Map([...pools.value, ...jackpots.map((info) => [info.jackpotConfigId, largestOf(info)] as const)]);
      me.publish(HighRollerJackpot.prizePoolsUpdated);
    } finally {
      if (!host.ended) stopTimer = host.on(after(updateMs), () => fetchPools());
    }
  });
  const fetchSoon = shared(host, async (me) => {
    await me.delay(Math.random() * spreadMs);
    if (clock.now() - updatedAt >= cooldownMs) await fetchPools();
  });
  host.on(PrizePoolsChanged, () => fetchSoon());
  host.on(HighRollerJackpot.needToUpdatePrizePools, () => fetchSoon());
  host.start(() => fetchPools());
  return pools;
}
