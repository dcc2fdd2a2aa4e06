import { LATER } from '../engine/content/downloads.ts';
import { Game } from '../engine/game/game.ts';
import type { IRemoteAssetsHandler } from '../framework/view.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { RemoteResourceDownloadQueue } from '../runtime/assets/download-queue.ts';
import { Category, logger } from '../runtime/log.ts';

const log = logger('RemoteAssets', Category.RESOURCES);

/** Browsers that know it say so; the others have data enough. */
const savesData = () => (navigator as { readonly connection?: { readonly saveData: boolean } }).connection?.saveData ?? false;

/** Packages that the player may need soon: `host.get(remoteResources).enqueue('themes/ocean')`. */
export const remoteResources = perSession(
  (session) => new RemoteResourceDownloadQueue(session, (id) => fetched(session, id, LATER), savesData),
);

/** What the player waits for. Scenes hold their packages themselves; here it is only about having them. */
export const remoteAssetsOf = (session: Host): IRemoteAssetsHandler => ({
  async request(tag) {
    try {
      await fetched(session, tag);
      return true;
    } catch (error) {
      log.error(`The asset package ${tag} cannot be had`, error);
      return false;
    }
  },
});

async function fetched(session: Host, id: string, urgency?: number): Promise<void> {
  (await session.get(Game).content.open(id, urgency)).dispose();
}
