import { Game } from '../../../engine/game/game.ts';
import { Lobby } from '../../../lobby/api.ts';
import { Machines } from '../../../machine/api.ts';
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

/** From the way in until the player may spin; not if they are looking elsewhere by then. */
export async function measureOpening(host: Host): Promise<void> {
  const began = now();
  let ready = await host.next(Machines.ready);
  while (host.get(Game).isPaused) ready = await host.next(Machines.ready);
  measured(host, 'client_machine_open_time', now() - began, ready.machine, { platform_type: host.get(IDevice).edition });
}

/** Each machine's spins add up over all visits to it. */
export function measureSpins(host: Host): void {
  const sums = new Map<number, { counter: number; totalDuration: number }>();
  let began = -Infinity;
  host.on(Machines.spinStarted, () => void (began = now()));
  host.on(Machines.spinEnded, ({ machine }) => {
    const duration = now() - began;
    began = -Infinity;
    if (duration > longestSpin) return;
    const sum = sums.get(machine) ?? { counter: 0, totalDuration: 0 };
    sums.set(machine, sum);
    sum.totalDuration += duration;
    if (++sum.counter < spinsInAverage) return;
    sums.delete(machine);
    measured(host, 'client_spin_time', sum.totalDuration / sum.counter, machine);
  });
}
