import { type Host, perSession } from '../runtime/host.ts';
import { Observable, reaches } from '../runtime/observable.ts';

/** False while the open machine spins, plays a bonus or has automatic spins to come. In the lobby it is true. */
export const isMachineIdle = perSession(() => new Observable(true));

/** True between two automatic spins, too. Whoever locks the panel at that moment keeps the next one back. */
export const isMachineBetweenSpins = perSession(() => new Observable(true));

export const waitForMachineIdle = (host: Host): Promise<unknown> => reaches(host, host.get(isMachineIdle), (isIdle) => isIdle);

export type MachineActivityStrategy = 'IGNORE_MACHINE_ACTIVITY' | 'END_ON_MACHINE_ACTIVITY';

/** Lets a screen give way when the reels begin to turn, if its strategy says so. */
export function monitorMachineActivity(host: Host, strategy: MachineActivityStrategy = 'IGNORE_MACHINE_ACTIVITY'): void {
  if (strategy === 'END_ON_MACHINE_ACTIVITY') host.on(host.get(isMachineIdle).changed, (isIdle) => isIdle || host.end());
}
