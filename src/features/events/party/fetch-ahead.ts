import { fetchAssets } from '../../../framework/views/view.ts';
import { isHomeScreenAppOnIOS } from '../../../net/client-types.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { getInfo, isOver } from './party.ts';

/** Lobby and machine have better things to do when they open. */
const ASSETS_CACHE_DELAY_MS = 8000;

/** Fetches the party's screens before the player asks for them. */
export async function fetchAhead(host: Host): Promise<void> {
  if (isHomeScreenAppOnIOS(host.scope.find(IGameSession)?.clientType)) return;
  await host.delay(ASSETS_CACHE_DELAY_MS);
  if (!isOver(await getInfo(host))) await fetchAssets(host, 'VuzuRorOvaze');
}
