/** The banner above the albums: when the star wheel may be spun next, which cards have come, and what full sets pay. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { showBadge, showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { type Album, getCollectionByAlbum, GlimCards, isFirstGeneration, knownAlbums, loadAlbum, loadAlbums } from '../glim-cards/api.ts';
import { CardHistoryServer, CraftingServer, showHistory, trackMenuClicked } from '../glim-cards/kit/api.ts';
import { type CraftingAlbums, StarWheel } from '../star-wheel/api.ts';
import { isStarted } from './collection.ts';
import { PrizesPopup } from './prizes.ts';

const log = logger('AlbumRibbon', Category.FEATURE);

const Ribbon = sceneView('GlimCards/CollectionRibbon/sceneGlimCardsRibbon.object', {
  ground: holder('ribbonGround'),
  menu: states('ribbon_menu', 'ShowAppearanceRibbon', 'ShowStaticRibbon'),
  craft: button('logoBtn'),
  logo: states('logo_timer', 'ShowTimer', 'ShowWheelOfStars'),
  craftTime: label('craftTimerTxt'),
  history: button('historyBtn'),
  newCards: holder('historyBadge'),
  prizes: button('prizesBtn'),
});

/** An album alone, or of the old ones that the player has begun those of the newest collection. Nothing if one of them can't be had. */
async function craftingAlbums(host: Host, album?: Album): Promise<CraftingAlbums | undefined> {
  if (album) return { collectionId: await getCollectionByAlbum(host, album.id), albumIds: [album.id] };
  const begun = (await host.ask(knownAlbums)).filter((album) => isStarted(album) && isFirstGeneration(album.id)).map(({ id }) => id);
  const collections = await Promise.all(begun.map((id) => getCollectionByAlbum(host, id)));
  const collectionId = Math.max(...collections);
  const albumIds = begun.filter((_, i) => collections[i] === collectionId);
  if (albumIds.length === 0 || (await loadAlbums(host, albumIds)).length < albumIds.length) return undefined;
  return { collectionId, albumIds };
}

async function craft(host: Host, album?: Album): Promise<void> {
  const albums = isServed(host, StarWheel.craft) && (await busy(host, async (me) => (await craftingAlbums(me, album)) ?? 'none'));
  if (albums && albums !== 'none') await host.ask(StarWheel.craft, albums);
}

/** From when on the wheel may be turned. Nothing where there is none. */
async function craftTimeOf(host: Host, album?: Album): Promise<number | undefined> {
  const albums = isServed(host, StarWheel.craft) ? await craftingAlbums(host, album) : undefined;
  return albums && (await host.ask(CraftingServer.wheels, { albumId: albums.albumIds[0]! })).startTimestampUtc;
}

/** For who has been invited to the wheel. While it rests, the ribbon tells how long. */
export async function craftIfDue(host: Host): Promise<void> {
  const craftTime = await busy(host, async (me) => (await craftTimeOf(me)) ?? Infinity);
  if (craftTime !== undefined && craftTime <= clock.now()) await craft(host);
}

/** Once the time has come, the logo is a button. Nobody sees it where there is no wheel. */
async function followCrafting(host: Host, view: ViewOf<typeof Ribbon>, album?: Album): Promise<void> {
  const craftTime = await craftTimeOf(host, album);
  if (craftTime === undefined) return;
  const isDue = craftTime <= clock.now();
  const allow = () => {
    view.logo.state = 'ShowWheelOfStars';
    view.craft.enabled = true;
  };
  view.craft.visible = true;
  view.craft.enabled = false;
  if (isDue) return allow();
  view.logo.state = 'ShowTimer';
  showTimeLeft(host, view.craftTime, craftTime, timeText, allow);
}

async function showNewCards(host: Host, view: ViewOf<typeof Ribbon>): Promise<void> {
  const history = await host.ask(CardHistoryServer.newCards);
  if (!history) return log.error('History counter model is null');
  showBadge(view.newCards, history.newCardsCounter);
}

/** Unless said, those of the album that the player has begun last. */
async function showPrizes(host: Host, of?: Album): Promise<void> {
  const album =
    of ??
    (await busy(host, async (me) => {
      const last = (await me.ask(knownAlbums)).findLast(isStarted);
      return last ? loadAlbum(me, last.id, last.iteration) : 'none';
    }));
  if (album && album !== 'none') await host.show(PrizesPopup, album);
}

/** With an album it is that album's own, below its title. */
export async function albumRibbon(host: Host, into: SceneNode, album?: Album): Promise<{ readonly showNewCards: () => Promise<void> }> {
  const view = await build(host, Ribbon, into);
  view.ground.visible = album === undefined;
  view.craft.visible = false;
  view.menu.state = 'ShowAppearanceRibbon';
  let timing: Host | undefined;
  const showCraftTime = () => {
    timing?.end();
    (timing = host.child()).start((me) => followCrafting(me, view, album));
  };
  host.on(view.craft.tapped, async () => {
    trackMenuClicked(host, 'crafting');
    await craft(host, album);
    showCraftTime(); // a wheel that has been turned may have to rest
  });
  host.on(view.prizes.tapped, () => (trackMenuClicked(host, 'prizes'), showPrizes(host, album)));
  host.on(view.history.tapped, async () => {
    trackMenuClicked(host, 'history');
    if (await showHistory(host)) showBadge(view.newCards, 0);
  });
  showCraftTime();
  const refresh = () => showNewCards(host, view);
  host.start(refresh);
  host.on(GlimCards.cardsChanged, refresh);
  return { showNewCards: refresh };
}
