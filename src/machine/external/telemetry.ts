import type { Host } from '../../runtime/host.ts';
import { IGlimmerbayAnalytics } from '../../runtime/server.ts';
import type { EventsChannel } from './events-channel.ts';
import { EventBatcher } from './toolkit/event-batcher.ts';
import { EventRecord } from './toolkit/event-record.ts';
import { type EventStream, MetricsBatcher } from './toolkit/reports.ts';

/** Brings to the analysts what a machine tells: events in batches, measured values by the hundred, logs at once. */
export function telemetryOf(host: Host) {
  const analytics = host.get(IGlimmerbayAnalytics);
  const send = ({ name, fields }: EventRecord, isUrgent: boolean) =>
    analytics.logEvent(name, Object.fromEntries(fields) as {}, { isUrgent });
  const stream: EventStream = { sendNow: (event) => send(event, true) };
  const metrics = new MetricsBatcher(stream);
  const events = new EventBatcher({
    sendEvents(all, callback) {
      for (const event of all) send(event, false);
      callback(true); // the stream keeps them until they have arrived
    },
  });
  host.own(() => metrics.destroy());
  host.own(events);
  return {
    stream,
    metrics,
    follow(channel: EventsChannel): void {
      channel.on('MONITORING', 'METRIC', (type: unknown, fields: object) => metrics.add(String(type), { ...fields }));
      channel.on('MONITORING', 'EVENT', (name: unknown, fields: object) =>
        events.dispatch(new EventRecord(String(name), Object.entries(fields))),
      );
    },
  };
}
