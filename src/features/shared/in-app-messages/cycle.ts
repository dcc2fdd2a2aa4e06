/** A cycle is one moment's turn to show popups. */

import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag, or } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { config } from '../../../runtime/settings.ts';
import { InApps } from './api.ts';
import type { InAppMessage } from './message.ts';

const log = logger('InAppsController', Category.FEATURE);

export const InAppsSettings = config({ IN_APPS_VIDEO_CONTROLS_ENABLED: or(flag, true) });

export const cycles = perSession(() => ({ shown: 0 }));
/** The cycle of the login has been shown, and no other. */
export const isLoginInAppsShown = (host: Host): boolean => host.get(cycles).shown === 1;

export function endCycle(host: Host, reason: 'DONE' | 'CANCEL'): void {
  if (reason === 'DONE') host.get(cycles).shown++;
  host.publish(InApps.impressionFinished);
  logEvent(host, 'IN_APP_ROUND_END', { reason });
}

/** A player at level 1 sees none of them. They count as shown for this session. */
export function handleInAppsForNewUser(host: Host, due: readonly InAppMessage[]): void {
  log.warn('InApp showing canceled: user level = 1');
  for (const message of due) message.isViewed = true;
  endCycle(host, 'CANCEL');
}
