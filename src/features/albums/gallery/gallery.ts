/** All albums of the player side by side. One that they tap opens above the gallery, which is there again when it closes. */

import { measure, PerformanceMonitoring } from '../../../framework/app/performance-monitoring.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showMoving } from '../../../framework/views/nodes.ts';
import { closes, holder, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import {
  activeAlbum,
  type AlbumInfo,
  albumsFromLobby,
  GlimCards,
  isFirstGeneration,
  isOpened,
  knownAlbums,
  loadAlbum,
  type OpenAlbum,
} from '../glim-cards/api.ts';
import {
  fusionAlbumTutorial,
  isNewsInGallery,
  offerTutorial,
  showTutorial,
  type TitleTransform,
  titleTransformOf,
  trackMenuShowed,
  trackShowMeTutorialClicked,
} from '../glim-cards/kit/api.ts';
import { AlbumRecompletion } from '../recompletion/api.ts';
import { StarWheel } from '../star-wheel/api.ts';
import { albumCarousel } from './album-carousel.ts';
import { AlbumSetsPopup } from './album-sets.ts';
import { initialIndex } from './collection.ts';
import { featuresPanel, indications } from './features-panel.ts';
import { albumRibbon, craftIfDue } from './ribbon.ts';

const log = logger('AlbumGallery', Category.FEATURE);

/** The old ones show their sets first. */
async function openAlbum(host: Host, albumId: number, iteration: number, title: TitleTransform): Promise<void> {
  if (!isFirstGeneration(albumId)) return host.ask(GlimCards.open, { source: 'GALLERY', albumId, iteration, title });
  const load = () => loadAlbum(host, albumId, iteration);
  const album = await busy(host, load);
  if (album) await host.show(AlbumSetsPopup, { album, reload: load });
}

interface Gallery {
  readonly albums: readonly AlbumInfo[];
  readonly wanted: OpenAlbum;
  /** It is full, and the player doesn't know yet what comes next. */
  readonly evolving: AlbumInfo | undefined;
}

const Seen = saved({ GlimCardsGalleryFadeShown: flag });

/** Answers `RENEWED` when a season has ended, so that there is one album more. */
const GalleryPopup = popup(
  'Heroes/Gallery/MainPopup/sceneGalleryPopup@.object',
  {
    albums: holder('albums'),
    loading: holder('albumsLoading'),
    ribbon: holder('ribbonPlace'),
    features: holder('featuresPlace'),
    featuresPage: holder('featuresPage'),
    toggles: holder('toggleHolder'),
    fade: states('galleryFade', 'off', 'lifts'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { albums, wanted: { postAction, albumId: archived }, evolving }: Gallery, host) => {
    const seen = host.get(Seen);
    if (!seen.GlimCardsGalleryFadeShown) view.fade.state = 'lifts'; // on the first visit the light goes on slowly
    seen.GlimCardsGalleryFadeShown = true;
    const showDefaultContent = (isShown: boolean) => void (view.albums.visible = view.features.visible = isShown);
    host.on(GlimCards.hideDefaultContent, () => showDefaultContent(false));
    host.on(GlimCards.showDefaultContent, () => showDefaultContent(true));
    const places = { row: view.features, page: view.featuresPage, toggles: view.toggles };
    const areAlbumsThere = new Observable(false);
    const introduce = async (me: Host) => {
      await reaches(me, areAlbumsThere, Boolean); // what is explained points at them
      if (evolving) await fusionAlbumTutorial(me, evolving, 'OnlyInGallery');
    };
    const ribbon = await albumRibbon(host, view.ribbon); // the heading stands before what it is about
    const waiting = await featuresPanel(host, places, activeAlbum(albums)?.collectionId ?? -1, introduce);
    const reload = async () => update(await host.get(knownAlbums).refresh());
    let visit: Promise<unknown> = Promise.resolve();
    const update = await albumCarousel(host, view.albums, albums, initialIndex(albums), {
      async open({ id, iteration }, name) {
        await (visit = openAlbum(host, id, iteration, titleTransformOf(name)));
        await Promise.all([reload(), ribbon.showNewCards()]);
      },
      async beginAnew({ id: albumId }) {
        await host.run((me) => me.ask(AlbumRecompletion.open, { source: 'DEFAULT', albumId }));
        await reload();
      },
      async showTutorial(album) {
        trackShowMeTutorialClicked(host);
        await showTutorial(host, album);
      },
      indicate: (into) => indications(host, into, waiting, 3),
    });
    areAlbumsThere.value = true;
    showMoving(view.loading, false);
    host.on(GlimCards.cardsChanged, reload);
    measure(host, PerformanceMonitoring.stopTransactionAndAllSpans, albumsFromLobby);
    if (postAction === 'OPEN_CRAFTING_PREVIEW_POPUP') host.start(craftIfDue);
    if (postAction === 'OPEN_ARCHIVE')
      host.start((me) => me.ask(GlimCards.showAlbumsArchive, archived === undefined ? {} : { albumId: archived }));

    const renewed = new Signal();
    host.on(GlimCards.currentAlbumChanged, async ({ albumId }) => {
      await visit; // the open album tells by itself that its season is over
      if (!albums.some((album) => album.id === albumId && isOpened(album))) renewed.emit();
    });
    const [what] = await host.choice({ renewed, left: StarWheel.leaveAlbums });
    return what === 'renewed' ? 'RENEWED' : 'CLOSE';
  },
  { showing: 'page' },
);

export async function openGallery(host: Host, wanted: OpenAlbum): Promise<void> {
  for (let answer: string | undefined = 'RENEWED'; answer === 'RENEWED';) {
    const albums = await busy(host, () => host.ask(knownAlbums));
    if (!albums) return;
    if (albums.length === 0) return log.error('CollectionModel is empty.');
    const current = activeAlbum(albums);
    const evolving = current && (await host.attempt(isNewsInGallery(host, current))) ? current : undefined;
    if (current && !evolving) await host.attempt(offerTutorial(host, current));
    if (current) trackMenuShowed(host, current.id);
    host.publish(GlimCards.galleryOpened);
    answer = await host.show(GalleryPopup, { albums, wanted, evolving });
  }
}
