import type { Life } from '../runtime/life.ts';
import { every } from '../runtime/signal.ts';

const LOGS_TIMEOUT = 15_000;

/** A page or host that keeps our log is reminded to save it, since a crash would leave no time for that. */
export function askToSaveLogs(life: Life, page: EventTarget): void {
  life.on(every(LOGS_TIMEOUT), () =>
    page.dispatchEvent(new CustomEvent('saveLogNeeded', { detail: 'LogSaverUtils initiates log saving' })),
  );
}
