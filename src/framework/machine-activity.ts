import { type Host, perSession } from '../runtime/host.ts';
import { Observable, reaches } from '../runtime/observable.ts';

/** False while the open machine spins, plays a bonus or has automatic spins to come. In the lobby it is true. */
export const isMachineIdle = perSession(() => new Observable(true));

export const waitForMachineIdle = (host: Host): Promise<unknown> => reaches(host, host.get(isMachineIdle), (isIdle) => isIdle);
