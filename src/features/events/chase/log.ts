import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';

export const logXHuntOpened = (host: Host, source: string): void => logEvent(host, 'X_HUNT_OPENED', { source });
export const logXHuntArenaClick = (host: Host, button: string): void => logEvent(host, 'X_HUNT_ARENA_CLICK', { button });
