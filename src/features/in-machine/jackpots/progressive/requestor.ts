import { type Jackpot, type JackpotRecord, jackpotRepository } from '../../../../machine/progressive-jackpot/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { every } from '../../../../runtime/signal.ts';
import { words } from '../../../../runtime/words.ts';
import { JackpotServer } from './server.ts';

const log = logger('JackpotRequestor', Category.FEATURE);
const usualMs = 10_000;

/** The jackpot as it is now, `timestamp` being when the server told of it. */
function jackpotAt(host: Host, record: JackpotRecord, timestamp: number, now = clock.now()): Jackpot {
  const grown = Math.max(0, now - timestamp) / 1000;
  return {
    id: record.jackpot_id,
    kind: record.jackpot_kind_id,
    name: record.name ?? '',
    timestamp,
    machines: record.machines_info.map(({ machine_id }) => machine_id),
    pools: record.pools_info.map(({ pool_type, status, name, amount, amount_per_second, bet_from, winner }) => ({
      type: pool_type,
      status,
      name: name || words(host, `jackpot_pool_${pool_type}`),
      prize: Math.floor(amount + amount_per_second * grown),
      betFrom: bet_from,
      winner: winner && { ...winner, isMe: winner.is_me },
    })),
  };
}

/** Asks the server from time to time, and lets the jackpots grow every second in between. */
export async function requestJackpots(host: Host, everyMs = usualMs): Promise<never> {
  const repository = host.get(jackpotRepository);
  let [records, toldAt]: [readonly JackpotRecord[], number] = [[], 0];
  const tick = () => repository.show(records.map((record) => jackpotAt(host, record, toldAt)));
  host.on(every(1000), () => records.length > 0 && tick());
  for (;;) {
    try {
      records = (await host.ask(JackpotServer.jackpots)).jackpots;
      toldAt = clock.now();
      tick();
      repository.dataUpdated.emit();
    } catch (error) {
      if (host.ended) throw error;
      log.warn('The jackpots go on growing as they did, since the server is silent', error);
    }
    await host.delay(everyMs);
  }
}
