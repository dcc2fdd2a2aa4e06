import { feature } from '../../../framework/feature.ts';
import { ILauncher } from '../../../net/launcher.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { IGlimmerbayAnalytics, logEvent } from '../../../runtime/server.ts';
import { Payments } from '../../../store/api.ts';
import { Stories } from '../../events/stories/api.ts';
import { countStreak, trackPayment } from './advertisers.ts';
import { Metrics } from './api.ts';
import { measureDownloads, measureOpening, measureSpins } from './times.ts';
import { watchLogs } from './watched-logs.ts';

function trackRuntimeEvents(host: Host): void {
  for (const [name, fields] of host.get(ILauncher).takeEvents())
    logEvent(host, name, fields, { group: 'CLIENT_INSTRUMENTATION', subGroup: 'GB_LOADING' });
}

const tell = (host: Host) =>
  host.on(Metrics.measured, ({ key, value, tags }) => {
    const dataWithTags = Object.entries(tags).map(([tag, value]) => ({ tag, value: String(value) }));
    logEvent(host, 'METRIC', { key, value: String(value), dataWithTags });
  });

/** Other modules say what has happened; analytics gets it under these names. */
function forward(host: Host): void {
  const analytics = host.get(IGlimmerbayAnalytics);
  host.on(Payments.revenue, (fields) => analytics.logEvent('PURCHASE_SUCCESS', { ...fields }));
  host.on(Payments.revenue, ({ cost }) => trackPayment(host, { amount: cost }));
  host.on(Payments.failureRecorded, (fields) => analytics.logEvent('PURCHASE_FAILURE', { ...fields }));
  host.on(Metrics.counted, ({ key, dataWithTags }) => analytics.logEvent('COUNTER', { key, dataWithTags: [...dataWithTags] }));
  host.on(Metrics.storyStep, (fields) => analytics.logEvent('STORY_STEP', { ...fields }));
  for (const choice of [Metrics.storyChoice, Stories.choiceMade])
    host.on(choice, (fields) => analytics.logEvent('STORY_CHOICE', { ...fields }));
}

export default feature({
  always: [
    tell,
    forward,
    measureSpins,
    measureDownloads,
    countStreak,
    watchLogs,
    answer(Metrics, {
      trackRuntimeEvents,
      trackPayment,
      trackMachineFeature(host, { machineFeatureName, machineId, data }) {
        const fields = { machine_feature_name: machineFeatureName, machine_id: String(machineId), data };
        logEvent(host, 'MACHINE_FEATURE_TRACKING', fields);
        return true;
      },
    }),
  ],
  lobby: [trackRuntimeEvents],
  game: [trackRuntimeEvents, measureOpening],
});
