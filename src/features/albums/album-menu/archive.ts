import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import {
  button,
  closes,
  fetchAssets,
  holder,
  label,
  list,
  picture,
  progress,
  sceneView,
  scrollBar,
} from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { type Album, type AlbumInfo, GlimCards, loadAlbums } from '../glim-cards/api.ts';
import { archivedAlbums, imageUrl, picturesReady } from '../glim-cards/kit/api.ts';

interface Archived {
  readonly id: number;
  readonly info: AlbumInfo;
  readonly album: Album;
}

const folder = 'GlimCardsVer2/AlbumMenu/Archive';
const ArchiveItem = sceneView(`${folder}/sceneArchiveItem.object`, {
  open: button('archiveBtn'),
  cover: picture('archiveCover', 'fit'),
  name: label('archiveNameTxt'),
  progress: progress('archiveProgress'),
  count: label('archiveCountTxt'),
  full: holder('archiveFull'),
});

const ArchivePopup = popup(
  `${folder}/sceneArchive@.object`,
  { albums: list('archivedAlbums'), bar: scrollBar('archiveBar'), close: closes('closeBtn', 'CLOSE') },
  (view, { albums, opens }: { albums: readonly Archived[]; opens: number | undefined }, host) => {
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews(folder)));
    const items = rows(host, view.albums, ArchiveItem, (item, { info, album }: Archived, me) => {
      const { uniqueCardsCollected: held, totalCards } = info;
      item.cover.picture = imageUrl(me, album.backgroundAndCoverUrl, 'outside');
      item.name.text = album.name;
      item.progress.value = shareOf(held, totalCards);
      item.count.text = `${held} / ${totalCards}`;
      item.full.visible = totalCards > 0 && held >= totalCards;
    });
    items.show(albums);
    const open = ({ id: albumId, iteration }: AlbumInfo) => host.ask(GlimCards.open, { source: 'GALLERY', albumId, iteration });
    host.on(items.tapped, ([, { info }]) => open(info));
    const wanted = albums.find(({ id }) => id === opens);
    if (wanted) host.start(() => open(wanted.info));
  },
  { showing: { replaces: true } },
);

const seenAtOnce = 4;

/** `albumId`: one that opens at once. */
export async function showArchive(host: Host, { albumId: opens }: { readonly albumId?: number } = {}): Promise<void> {
  const loaded = await busy(host, async (me): Promise<Archived[]> => {
    const infos = await archivedAlbums(me);
    const albums = await loadAlbums(
      me,
      infos.map(({ id }) => id),
    );
    await picturesReady(
      me,
      albums.slice(0, seenAtOnce).map((album) => imageUrl(me, album.backgroundAndCoverUrl, 'outside')),
    );
    return infos.flatMap((info) => {
      const album = albums.find(({ id }) => id === info.id);
      return album ? { id: info.id, info, album } : [];
    });
  });
  if (loaded) await host.show(ArchivePopup, { albums: loaded, opens });
}

/** The cards, and the wheel that takes spare ones. */
const preload = async (host: Host): Promise<boolean> =>
  (await Promise.all([fetchAssets(host, 'GlimCards/Card'), fetchAssets(host, 'WheelOfStarsVer2')])).every(Boolean);

export default feature({
  always: [
    answer(GlimCards, {
      hasArchivedAlbums: async (host) => (await archivedAlbums(host)).length > 0,
      preloadArchivedAlbums: preload,
      showAlbumsArchive: showArchive,
    }),
  ],
});
