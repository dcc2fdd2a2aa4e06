import { Game } from '../../engine/game/game.ts';
import { feature } from '../../framework/feature.ts';
import { Machine } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { IGlimmerbayAnalytics } from '../../runtime/server.ts';
import { Metrics } from './api.ts';

/** A spin that takes longer was left alone by the player, and says nothing about the game. */
const longestSpin = 30_000;
const spinsInAverage = 10;

const now = () => performance.now();
const measured = (host: Host, key: string, value: number, machine: number) =>
  host.publish(Metrics.measured, { key, value: Math.floor(value), tags: { machine_id: machine } });

/** From the way in until the player may spin; not if he has looked elsewhere meanwhile. */
async function measureOpening(host: Host): Promise<void> {
  const began = now();
  const [what, event] = await host.choice({ ready: Machine.ready, left: host.get(Game).paused });
  if (what === 'ready') measured(host, 'client_machine_open_time', now() - began, event.machine);
}

async function measureSpins(host: Host): Promise<void> {
  for (;;) {
    const times: number[] = [];
    let machine = 0;
    while (times.length < spinsInAverage) {
      ({ machine } = await host.next(Machine.spinStarted));
      const began = now();
      await host.next(Machine.spinEnded);
      if (now() - began <= longestSpin) times.push(now() - began);
    }
    measured(host, 'client_spin_time', times.reduce((sum, time) => sum + time) / times.length, machine);
  }
}

const tell = (host: Host) =>
  host.on(Metrics.measured, ({ key, value, tags }) => {
    const dataWithTags = Object.entries(tags).map(([tag, value]) => ({ tag, value: String(value) }));
    host.get(IGlimmerbayAnalytics).logEvent('METRIC', { key, value: String(value), dataWithTags: JSON.stringify(dataWithTags) });
  });

export default feature({
  always: [
    tell,
    answer(Metrics, {
      trackMachineFeature(host, { machineFeatureName, machineId, data }) {
        const fields = { machine_feature_name: machineFeatureName, machine_id: String(machineId), data };
        host.get(IGlimmerbayAnalytics).logEvent('MACHINE_FEATURE_TRACKING', fields);
        return true;
      },
    }),
  ],
  game: [measureOpening, measureSpins],
});
