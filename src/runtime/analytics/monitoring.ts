import { categoryNames, Category, type Entry, type LogTarget } from '../log.ts';
import type { EventOptions } from '../server.ts';
import type { Fields } from './events.ts';
import type { EventStream } from './stream.ts';

const kept = 256;

/** Sends log lines to analytics. Those from before there was any wait, as many as are kept. */
export class ClientMonitoringTarget implements LogTarget {
  #waiting: Entry[] = [];
  #analytics: Pick<EventStream, 'logEvent'> | undefined;

  write(entry: Entry): void {
    if (this.#analytics) this.#analytics.logEvent('LOG', ...logEventOf(entry));
    else this.#waiting.splice(0, this.#waiting.push(entry) - kept);
  }

  setAnalytics(analytics: Pick<EventStream, 'logEvent'> | undefined): void {
    this.#analytics = analytics;
    if (!analytics) return;
    for (const entry of this.#waiting) this.write(entry);
    this.#waiting = [];
  }
}

function logEventOf({ level, tag, category, message, timeStamp }: Entry): [Fields, EventOptions] {
  const [name, ...more] = categoryNames(category);
  const fields = {
    log_level: level,
    message: message || 'null',
    timestamp: String(timeStamp),
    category: name && more.length === 0 ? name : category,
  };
  if (category & Category.MONITORING) return [fields, { group: 'LOGS', subGroup: tag }];
  return [
    { ...fields, class_tag: tag },
    { group: 'LOGS', subGroup: 'DEFAULT' },
  ];
}
