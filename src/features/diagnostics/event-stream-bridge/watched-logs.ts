import { ClientMonitoringTarget } from '../../../runtime/analytics/monitoring.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { type Entry, levels, type LogLevel, LogManager } from '../../../runtime/log.ts';
import { int, list, must, or, text } from '../../../runtime/record.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';

/** A logger by its tag, from a level on, for so long; -1 is for ever. */
const Watched = { name: must(text), ttlMillis: or(int, -1), logLevel: text };

/** Warnings and worse always go to analytics. To find a fault, the operators may ask for more of single loggers. */
export async function watchLogs(host: Host): Promise<void> {
  const monitoring = host.scope.find(ClientMonitoringTarget);
  const settings = monitoring && (await host.ask(neededSettings('MONITORING', { clientLogs: list(Watched) })));
  if (!settings?.clientLogs.length) return;
  const watched = new Map(
    settings.clientLogs.map(({ name, ttlMillis, logLevel }) => [
      name,
      { expireAt: ttlMillis > -1 ? clock.now() + ttlMillis : Infinity, from: levels.indexOf(logLevel as LogLevel) },
    ]),
  );
  const write = (entry: Entry) => {
    const { expireAt = 0, from = 0 } = watched.get(entry.tag) ?? {};
    if (clock.now() < expireAt && levels.indexOf(entry.level) >= from) monitoring!.write(entry);
  };
  host.own(LogManager.DEFAULT.addTarget('TRACE', 'INFO', { write }));
}
