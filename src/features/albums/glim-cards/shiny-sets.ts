/** Shiny sets join an album in the middle of its season. The player sees that once, when they have a moment. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, closes, holder, label, picture, sceneView } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { shared } from '../../../runtime/turns.ts';
import { plural } from '../../../runtime/words.ts';
import { GlimCards } from './contract.ts';
import { imageUrl, picturesReady } from './images.ts';
import { ShinySetsUnlocked } from './server.ts';
import { loadSetConfigs, refreshAlbums } from './store.ts';

type ShinySet = { readonly id: number; readonly name: string; readonly imageUrl: string; readonly albumId: number };

/** Sets that the player has not seen opening yet. */
const unlockedShinySets = perSession(() => ({ setsInfos: [] as ShinySet[] }));
function fetchUnlockedShinySets(host: Host): ShinySet[] {
  const { setsInfos } = host.get(unlockedShinySets);
  return setsInfos.splice(0);
}

const SetItem = sceneView('GlimCardsVer2/UnlockShinySets/sceneShinySetItem.object', {
  icon: picture('iconHolder', 'fit'),
  name: label('nameTxt'),
});
async function showItem(host: Host, into: SceneNode, { name, imageUrl: url }: ShinySet): Promise<void> {
  const view = await build(host, SetItem, into);
  view.icon.picture = imageUrl(host, url, 'large');
  view.name.text = name.toUpperCase();
}

export const UnlockShinySetsPopup = popup(
  'GlimCardsVer2/UnlockShinySets/sceneUnlockShinySets@.object',
  { headLine: label('headLineTxt'), sets: holder('setsHolder'), ok: closes('okBtn', 'ALBUM'), close: closes('closeBtn', 'CLOSE') },
  async (view, { sets, stands }: { readonly sets: readonly ShinySet[]; readonly stands: () => void }, host) => {
    view.headLine.text = plural(host, 'shiny_opens_{0}', sets.length);
    for (const set of sets) await showItem(host, view.sets, set);
    stands();
  },
  { showing: 'empty' },
);

/** Some servers tell only which sets they are. The album knows their names and pictures. */
async function described(host: Host, sets: readonly ShinySet[]): Promise<readonly ShinySet[]> {
  const albumIds = new Set(sets.flatMap((set) => (set.name && set.imageUrl ? [] : set.albumId)));
  const known = (await Promise.all([...albumIds].map((albumId) => loadSetConfigs(host, albumId)))).flatMap((found) => found ?? []);
  return sets.map((set) => {
    const { name = '', imageUrl: url = '' } = known.find(({ id, albumId }) => id === set.id && albumId === set.albumId) ?? {};
    return { ...set, name: set.name || name, imageUrl: set.imageUrl || url };
  });
}

async function playShinySets(host: Host): Promise<void> {
  const waiting = host.get(unlockedShinySets);
  const fetched = fetchUnlockedShinySets(host);
  if (fetched.length === 0) return;
  let isSeen = false;
  // Who leaves before the screen stands sees them next time.
  host.own(() => void (isSeen || waiting.setsInfos.unshift(...fetched)));
  const sets = await described(host, fetched);
  await picturesReady(
    host,
    sets.map((set) => imageUrl(host, set.imageUrl, 'large')),
  );
  const answered = await host.show(UnlockShinySetsPopup, { sets, stands: () => void (isSeen = true) });
  const { albumId } = fetched.at(-1)!;
  if (answered === 'ALBUM') await host.ask(GlimCards.open, { source: 'SHINY_SETS', ...(albumId > 0 && { albumId }) });
}

/** Also on a later visit, where they could not be shown before. */
const showWaiting = async (host: Host): Promise<void> => {
  if (host.get(unlockedShinySets).setsInfos.length > 0)
    await interrupt(host, { rank: 'reward', in: ['LOBBY'] }, (free) => free.ask(GlimCards.playShinySets));
};

function followMessages(host: Host): void {
  const play = shared(host, (_, place: Host) => playShinySets(place));
  answer(GlimCards, { playShinySets: (me) => play(me) })(host);
  host.on(ShinySetsUnlocked, async ({ albumId, sets }) => {
    host.get(unlockedShinySets).setsInfos.push(...sets.map((set) => ({ ...set, albumId })));
    await host.attempt(refreshAlbums(host, [{ albumId }])); // the sets are told only once
    await showWaiting(host);
  });
}

export default feature({ always: [followMessages], lobby: [showWaiting] });
