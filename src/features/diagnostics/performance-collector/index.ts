import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { type Field, reader, text } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';

const log = logger('SentryAnrEventHandler', Category.MONITORING);

/** Some hosts write a record there, which analytics takes as a text only. */
const textOrRecord: Field<string> = (raw, at) => text(typeof raw === 'object' && raw ? JSON.stringify(raw) : raw, at);
const readEvent = reader({ id: text, timestamp: text, type: text, value: text, mechanism: textOrRecord });

/** When the app has hung until the phone ended it, the host remembers how. Browsers have no such record. */
function reportLastAnr(host: Host): void {
  try {
    const event = globalThis.__native?.retrieveLastSentryAnrEvent?.();
    if (event) logEvent(host, 'LAST_ANR_EVENT', readEvent(JSON.parse(event)));
  } catch (error) {
    log.error('Failed to handle Sentry ANR event', error);
  }
}

export default feature({ always: [reportLastAnr] });
