import { feature } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import { games } from '../catalogue/catalogue.ts';
import { FavoritesServer } from './server.ts';

/** Once a session; if the server is silent, again with the next visit. */
async function loadFavorites(host: Host): Promise<void> {
  const known = host.get(games);
  if (known.isFavoritesUpdated) return;
  const [{ machineIds }] = await Promise.all([host.ask(FavoritesServer.list), host.wait(known.ready())]);
  known.updateFavoritesIds(machineIds);
}

export default feature({ lobby: [loadFavorites] });
