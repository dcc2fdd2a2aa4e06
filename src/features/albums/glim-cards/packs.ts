/** The packs that the player holds: chosen from a shelf, torn open one at a time. */

import { busy } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { tutorial, type TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, label, list, optional, sceneView, states } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { list as listOf, text } from '../../../runtime/record.ts';
import { Refused } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { plural, words } from '../../../runtime/words.ts';
import { isFirstGeneration } from './album.ts';
import { showCompletions } from './completions.ts';
import { GlimCards } from './contract.ts';
import { OpenedPackPopup, playAceGame, followUp } from './opened-pack.ts';
import { completionsOf, receivedCards } from './received-cards.ts';
import { CollectiblesServer, type Package } from './server.ts';
import { loadAlbum, loadPackages, refreshAlbums } from './store.ts';

/** Packs that the server may have opened although its answer never came. Their cards are shown when it can be reached again. */
const Notes = saved({ 'GlimCards.PacksBeingOpened': listOf(text) });
const underWay = (host: Host) => host.get(Notes)['GlimCards.PacksBeingOpened'];
const note = (host: Host, ids: readonly string[]) => void (host.get(Notes)['GlimCards.PacksBeingOpened'] = [...ids]);

const unlessRefused = (error: unknown): void => {
  if (!(error instanceof Refused)) throw error;
};

type Pack = Pick<Package, 'id' | 'presentationType'> & Partial<Package>;

/**
 * It goes on although the screen closes, and is noted until its cards can be shown. A refusal is an answer, too: then there
 * is nothing to wait for.
 */
async function reveal(host: Host, { id, albumId }: Pack) {
  const session = host.get(Session);
  const others = () => underWay(session).filter((other) => other !== id);
  try {
    // Without the album the pack stays closed. One that the server doesn't know is no reason to keep its cards back.
    if (albumId !== undefined) await loadAlbum(session, albumId).catch(unlessRefused);
    note(session, [...others(), id]);
    const { cards: receipts } = await session.ask(CollectiblesServer.reveal, { packageIds: [id] });
    await refreshAlbums(
      session,
      receipts.map(({ albumId, albumIteration: iteration }) => ({ albumId, iteration })),
    );
    const albums = await Promise.all([...new Set(receipts.map(({ albumId }) => albumId))].map((one) => loadAlbum(session, one)));
    note(session, others());
    return { receipts, albums };
  } catch (error) {
    if (error instanceof Refused) note(session, others());
    await refreshAlbums(session, []); // the pack may be gone all the same
    throw error;
  }
}

/** Shows what a pack has brought, and what that has finished. The balance waits for it. Answers whether there was anything. */
async function openPack(host: Host, pack: Pack): Promise<boolean> {
  const release = host.own(host.get(wallet).hold());
  try {
    const revealed = await busy(host, (me) => me.wait(reveal(me, pack)));
    if (!revealed) return false;
    const { receipts, albums } = revealed;
    if (receipts.length === 0) {
      await host.show(GenericErrorPopup, { title: 'popups_title_OopsEMark_upper' });
      return false;
    }
    const cards = receivedCards(albums, receipts);
    const isOld = receipts.every(({ albumId }) => isFirstGeneration(albumId));
    const button = isOld ? 'pack_toAlbum' : 'pack_great';
    const answer = cards.length > 0 && (await host.show(OpenedPackPopup, { cards, wrapper: pack.presentationType, button }));
    if (!isOld) release();
    await showCompletions(host, completionsOf(receipts), { pays: release });
    release();
    if (answer === 'ACE_GAME') await playAceGame(host);
    else await followUp(host, cards);
    if (isOld && answer === 'ALBUM') await host.ask(GlimCards.open, { source: 'CARDS_RECEIVED_POPUP', postAction: 'OPEN_GALLERY' });
    return true;
  } finally {
    release();
  }
}

export const hasLostPacks = (host: Host): boolean => underWay(host).length > 0;
/** Shows the cards of packs whose answer was lost the last time. */
export async function recoverPacks(host: Host): Promise<void> {
  for (const id of underWay(host))
    await openPack(host, (await loadPackages(host)).find((one) => one.id === id) ?? { id, presentationType: 'SILVER' });
}

const item = {
  open: button('openBtn'),
  face: button('itemBtn'),
  info: button('infoBtn'),
  wrapper: optional(states('wrapper', 'BRONZE', 'SILVER', 'GOLD', 'SHINY')),
};
const PackItem = sceneView('GlimCardsVer2/Pack/SelectScreen/scenePackItem.object', item);
const WildCardItem = sceneView('GlimCardsVer2/Pack/SelectScreen/sceneWildCardItem.object', item);

const wildCard = 'WILD_CARD';
const wildItems = (count: number) => range(count).map((i): Pack => ({ id: `${wildCard} ${i}`, presentationType: wildCard }));
const isWild = ({ presentationType }: Pack) => presentationType === wildCard;

const tipMs = 4000;

export const packTutorial = 'card-pack-select-screen-tutorial';
const pointsAtPack = (host: Host): TutorialStep => ({
  text: words(host, 'packs_tutorial_1'),
  finger: 'openBtn',
  until: { button: 'openBtn' },
});

export const PackSelectScreen = popup(
  'GlimCardsVer2/Pack/SelectScreen/scenePackSelectScreen@.object',
  { packs: list('packsHolder'), hint: label('hintTxt'), close: closes('closeBtn', 'CLOSE') },
  async (view, { packages, wildCount }: { packages: readonly Package[]; wildCount: number }, host) => {
    let wildLeft = wildCount;
    const shelf = rows<Pack, typeof item>(
      host,
      view.packs,
      (pack) => (isWild(pack) ? WildCardItem : PackItem),
      (row, pack, me) => {
        const { cardsCount = 0, rareness = 0 } = pack;
        if (row.wrapper) row.wrapper.state = pack.presentationType as 'BRONZE';
        me.on(row.info.tapped, () => {
          const told = isWild(pack) ? words(me, 'pack_wildInfo') : plural(me, 'pack_info_{0}', cardsCount);
          return showTip(me, row.info, rareness > 1 ? `${told} ${words(me, 'pack_best', rareness)}` : told, tipMs);
        });
      },
    );
    const show = (now: readonly Package[]) => {
      view.hint.text = plural(host, 'packs_left_{0}', now.length);
      shelf.show([...wildItems(wildLeft), ...now]);
    };
    show(packages);
    host.start((me) => tutorial(me, packTutorial, 'Local', [{ text: words(me, 'packs_tutorial_0') }, pointsAtPack(me)]));
    for (;;) {
      const [, pack] = await host.next(shelf.tapped);
      if (isWild(pack)) await host.ask(GlimCards.openWildCards);
      else if (!(await openPack(host, pack))) return 'CLOSE';
      const [left, wild] = await host.wait(Promise.all([loadPackages(host), countWildCards(host)]));
      wildLeft = wild;
      if (left.length + wildLeft === 0) return 'CLOSE';
      show(left);
    }
  },
);

const countWildCards = async (host: Host) => (isServed(host, GlimCards.getWildCardsCount) ? host.ask(GlimCards.getWildCardsCount) : 0);

/** Answers what is left. */
export async function openPacks(host: Host, { withOverlay = true }: { readonly withOverlay?: boolean } = {}) {
  await recoverPacks(host);
  const load = (me: Host) => Promise.all([loadPackages(me), countWildCards(me)]);
  const loaded = await (withOverlay ? busy(host, load) : host.attempt(load(host)));
  const [packages, wildCount] = loaded ?? [[], 0];
  if (packages.length + wildCount > 0) await host.show(PackSelectScreen, { packages, wildCount });
  const [left, remainingWildCardCount] = await load(host);
  return { remainingPackCount: left.length, remainingWildCardCount };
}
