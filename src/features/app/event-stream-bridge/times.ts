import { Game } from '../../../engine/game/game.ts';
import { Lobby } from '../../../lobby/api.ts';
import { Machine } from '../../../machine/api.ts';
import { IDevice } from '../../../net/device.ts';
import type { Host } from '../../../runtime/host.ts';
import { Metrics } from './api.ts';

/** A spin that takes longer was left alone by the player, and says nothing about the game. */
const longestSpin = 30_000;
const spinsInAverage = 10;
/** What comes faster was on the device already. */
const shortestDownload = 200;

const now = () => performance.now();
const measured = (host: Host, key: string, value: number, machine: number, tags = {}) =>
  host.publish(Metrics.measured, { key, value: Math.floor(value), tags: { machine_id: machine, ...tags } });

export const measureDownloads = (host: Host) =>
  host.on(
    Lobby.downloaded,
    ({ machine, ms }) => ms > shortestDownload && measured(host, 'client_machine_resource_download_time', ms, machine),
  );

/** From the way in until the player may spin; not if they have looked elsewhere meanwhile. */
export async function measureOpening(host: Host): Promise<void> {
  const began = now();
  const [what, event] = await host.choice({ ready: Machine.ready, left: host.get(Game).paused });
  if (what === 'ready')
    measured(host, 'client_machine_open_time', now() - began, event.machine, { platform_type: host.get(IDevice).edition });
}

export async function measureSpins(host: Host): Promise<void> {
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
