import type { StartStep } from '../framework/start-up.ts';
import { Category, logger } from '../runtime/log.ts';

const log = logger('Attribution', Category.APPLICATION | Category.THIRD_PARTY | Category.INIT);

/** Apps learn which advertisement has brought the player: once in a run, and behind the lobby. */
export function attribution(): StartStep {
  let started: Promise<void> | undefined;
  const start = async () => {
    if (!window.initAppsFlyerFromClient) return;
    log.info('Initializing AppsFlyer...');
    await window.initAppsFlyerFromClient();
  };
  return { lobbyWaits: false, critical: false, run: () => (started ??= start()) };
}
