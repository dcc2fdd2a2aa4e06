/*
 * Brings the welcome to a player who has come back. The info is loaded first, because the popup
 * and the lobby window each read it when they start and leave at once without it.
 */
import { featurePreview } from '../../features/shared/lobby-feature-preview/api.ts';
import { feature, hasFlag } from '../../framework/feature.ts';
import { at, clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { dormantPreview } from './preview.ts';
import { dormantInfo, loadDormantInfo } from './server.ts';
import { welcome } from './welcome.ts';

const log = logger('DormantsManagementRootController', Category.FEATURE);

/** A window in the hall, until the welcome is over. */
async function lobbyPreview(host: Host): Promise<void> {
  // Without info the end is 0, which is long past, so no window is put up.
  const { endTs = 0 } = host.get(dormantInfo).value ?? {};
  if (endTs <= clock.now() || !hasFlag(host, 'DormantsManagementLobbyPreview')) return;
  await host.run(async (me) => {
    featurePreview(dormantPreview)(me);
    // Waiting keeps this run going, and the window with it, until the welcome ends.
    await me.next(at(endTs));
  });
}

async function main(host: Host): Promise<void> {
  log.info('Your feature [DormantsManagement] is started successfully!');
  await loadDormantInfo(host);
  host.start(welcome);
  host.start(lobbyPreview);
}

export default feature({ always: [main] });
