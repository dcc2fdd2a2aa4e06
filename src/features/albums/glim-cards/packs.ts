/** The packs that the player holds: chosen from a shelf, torn open one at a time. */

import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, holder, label, list, optional, sceneView, states } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { list as listOf, text } from '../../../runtime/record.ts';
import { Refused } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { plural, words } from '../../../runtime/words.ts';
import { showCompletions } from './completions.ts';
import { GlimCards } from './contract.ts';
import { OpenedPackPopup } from './opened-pack.ts';
import { completionsOf, receivedCards } from './received-cards.ts';
import { CollectiblesServer, type Package, type Receipt } from './server.ts';
import { loadAlbums, loadPackages, refreshAlbums } from './store.ts';

/** Packs that the server may have opened although its answer never came. Their cards are shown when it can be reached again. */
const Notes = saved({ 'GlimCards.PacksBeingOpened': listOf(text) });
const underWay = (host: Host) => host.get(Notes)['GlimCards.PacksBeingOpened'];
const note = (host: Host, ids: readonly string[]) => void (host.get(Notes)['GlimCards.PacksBeingOpened'] = [...ids]);

/** It goes on although the screen closes. A refusal is an answer, too: then there is nothing to wait for. */
async function reveal(host: Host, packageId: string): Promise<Receipt[]> {
  const session = host.get(Session);
  note(session, [...underWay(session).filter((id) => id !== packageId), packageId]);
  const settled = () =>
    note(
      session,
      underWay(session).filter((id) => id !== packageId),
    );
  try {
    const { cards } = await session.ask(CollectiblesServer.reveal, { packageIds: [packageId] });
    settled();
    await refreshAlbums(
      session,
      cards.map(({ albumId, albumIteration: iteration }) => ({ albumId, iteration })),
    );
    return cards;
  } catch (error) {
    if (error instanceof Refused) settled();
    await refreshAlbums(session, []); // the pack may be gone all the same
    throw error;
  }
}

/** Shows what a pack has brought, and what that has finished. The balance waits for it. */
async function openPack(host: Host, packageId: string, wrapper: string): Promise<void> {
  const release = host.own(host.get(wallet).hold());
  try {
    const receipts = await busy(host, (me) => me.wait(reveal(me, packageId)));
    if (!receipts?.length) return;
    const albums = await loadAlbums(
      host,
      receipts.map(({ albumId }) => albumId),
    );
    const cards = receivedCards(albums, receipts);
    if (cards.length > 0) await host.show(OpenedPackPopup, { cards, wrapper, button: 'pack_great' });
    release();
    await showCompletions(host, completionsOf(receipts));
  } finally {
    release();
  }
}

export const hasLostPacks = (host: Host): boolean => underWay(host).length > 0;
/** Shows the cards of packs whose answer was lost the last time. */
export async function recoverPacks(host: Host): Promise<void> {
  for (const id of underWay(host)) {
    const { presentationType } = (await loadPackages(host)).find((one) => one.id === id) ?? {};
    await openPack(host, id, presentationType ?? 'SILVER');
  }
}

const item = {
  open: button('openBtn'),
  face: button('itemBtn'),
  info: button('infoBtn'),
  badge: holder('countBadge'),
  wrapper: optional(states('wrapper', 'BRONZE', 'SILVER', 'GOLD', 'SHINY')),
};
const PackItem = sceneView('GlimCardsVer2/Pack/SelectScreen/scenePackItem.object', item);
const WildCardItem = sceneView('GlimCardsVer2/Pack/SelectScreen/sceneWildCardItem.object', item);

const wildCards = 'wild';
type Item = Pick<Package, 'id' | 'presentationType'> & Partial<Package>;

const tipMs = 4000;

export const PackSelectScreen = popup(
  'GlimCardsVer2/Pack/SelectScreen/scenePackSelectScreen@.object',
  { packs: list('packsHolder'), hint: label('hintTxt'), close: closes('closeBtn', 'CLOSE') },
  async (view, { packages, wildCount }: { packages: readonly Package[]; wildCount: number }, host) => {
    const shelf = rows<Item, typeof item>(
      host,
      view.packs,
      ({ id }) => (id === wildCards ? WildCardItem : PackItem),
      (row, pack, me) => {
        const { cardsCount = 0, rareness = 0 } = pack;
        if (row.wrapper) row.wrapper.state = pack.presentationType as 'BRONZE';
        showBadge(row.badge, pack.id === wildCards && wildCount > 1 ? wildCount : 0);
        me.on(row.info.tapped, () => {
          const told = pack.id === wildCards ? words(me, 'pack_wildInfo') : plural(me, 'pack_info_{0}', cardsCount);
          return showTip(me, row.info, rareness > 1 ? `${told} ${words(me, 'pack_best', rareness)}` : told, tipMs);
        });
      },
    );
    const show = (now: readonly Package[]) => {
      view.hint.text = plural(host, 'packs_left_{0}', now.length);
      shelf.show([...(wildCount > 0 ? [{ id: wildCards, presentationType: '' }] : []), ...now]);
    };
    show(packages);
    for (;;) {
      const [, pack] = await host.next(shelf.tapped);
      if (pack.id === wildCards) await host.ask(GlimCards.openWildCards);
      else await openPack(host, pack.id, pack.presentationType);
      const left = await host.wait(loadPackages(host));
      if (left.length + wildCount === 0) return 'CLOSE';
      show(left);
    }
  },
);

const countWildCards = async (host: Host) => (isServed(host, GlimCards.getWildCardsCount) ? host.ask(GlimCards.getWildCardsCount) : 0);

/** Answers what is left. One pack alone is opened at once. */
export async function openPacks(host: Host) {
  await recoverPacks(host);
  const loaded = await busy(host, (me) => Promise.all([loadPackages(me), countWildCards(me)]));
  if (loaded) {
    const [packages, wildCount] = loaded;
    const [only] = packages;
    if (only && packages.length + wildCount === 1) await openPack(host, only.id, only.presentationType);
    else if (packages.length + wildCount > 0) await host.show(PackSelectScreen, { packages, wildCount });
  }
  const [left, remainingWildCardCount] = await Promise.all([loadPackages(host), countWildCards(host)]);
  return { remainingPackCount: left.length, remainingWildCardCount };
}
