import { IGameSession } from '../net/session.ts';
import type { Host } from '../runtime/host.ts';

const enough = 2; // GiB; a device must have more

/** A phone's host tells megabytes, some browsers tell GiB, and a device that tells nothing counts as having too little. */
function memory(): number {
  const { __getDeviceTotalMemory: megabytes, navigator } = globalThis as {
    __getDeviceTotalMemory?: () => number;
    navigator?: { deviceMemory?: number };
  };
  return megabytes ? megabytes() / 1024 : (navigator?.deviceMemory ?? 0);
}

/** Whether heavy effects are better left out. */
export const isLowPerformanceDevice = (host: Host): boolean => host.scope.find(IGameSession)?.isPwaClient || memory() <= enough;
