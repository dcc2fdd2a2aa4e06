/** A set or an album is full. The server has paid already; here the player sees it. */

import { holder, loadView, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import type { Card } from './album.ts';
import { drawCard } from './card-view.ts';
import type { Completion } from './received-cards.ts';
import { loadAlbum } from './store.ts';

const Finished = sceneView('GlimCardsVer2/Album/Popups/FinishSet/sceneFinishedSet.object', { card: holder('setHolder') });

async function showCompletion(host: Host, { albumId, iteration, setId }: Completion): Promise<void> {
  const album = await loadAlbum(host, albumId, iteration);
  const set = album.sets.find(({ id }) => id === setId);
  const { name, reward } = set ?? album;
  const best = (set ?? album.sets.at(-1))?.cards.at(-1) as Card | undefined;
  const customView = async (me: Host, into: Parameters<typeof drawCard>[1]) => {
    if (!best) return;
    const { view, root } = await loadView(me, Finished);
    await drawCard(me, view.card, best, { hidesCount: true });
    into.add(root);
  };
  await showWinningPopup(host, {
    title: words(host, set ? 'set_complete' : 'album_complete'),
    subTitle: name,
    customView,
    skuLayout: [skuOf(SkuId.COINS, reward), ...(set?.bundleRewards ?? album.evolutionRewards)],
    premium: !set,
  });
}

/** One after the other. One that can't be shown keeps no other from the player. */
export async function showCompletions(host: Host, completions: readonly Completion[]): Promise<void> {
  for (const one of completions)
    try {
      await showCompletion(host, one);
    } catch (error) {
      if (host.ended) throw error;
      host.report(error);
    }
}
