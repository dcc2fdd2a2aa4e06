import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { dressScrollBar, scrollBarViews } from '../../../framework/views/scroll-bar.ts';
import { button, closes, holder, label, list, picture, progress, sceneView, scrollBar } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { type Album, type AlbumInfo, GlimCards, isOpened, isUpcoming, knownAlbums, loadAlbums } from '../glim-cards/api.ts';
import { imageUrl, picturesReady } from '../glim-cards/kit/api.ts';

/** Albums that get no new cards any more, the latest first. */
export const getArchivedAlbumInfos = (albums: readonly AlbumInfo[]): AlbumInfo[] =>
  albums.filter((album) => !isOpened(album) && !isUpcoming(album)).sort((a, b) => b.id - a.id);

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
  (view, albums: readonly Archived[], host) => {
    host.start((me) => dressScrollBar(me, view.bar, scrollBarViews(folder)));
    const items = rows(host, view.albums, ArchiveItem, (item, { info, album }: Archived, me) => {
      const { uniqueCardsCollected: held, totalCards } = info;
      item.cover.picture = imageUrl(me, album.backgroundAndCoverUrl, 'outside');
      item.name.text = album.name;
      item.progress.value = totalCards > 0 ? held / totalCards : 0;
      item.count.text = `${held} / ${totalCards}`;
      item.full.visible = totalCards > 0 && held >= totalCards;
    });
    items.show(albums);
    host.on(items.tapped, ([, { info }]) => host.ask(GlimCards.open, { source: 'GALLERY', albumId: info.id, iteration: info.iteration }));
  },
);

const seenAtOnce = 4;

export async function showArchive(host: Host): Promise<void> {
  const loaded = await busy(host, async (me): Promise<Archived[]> => {
    const infos = getArchivedAlbumInfos(await me.ask(knownAlbums));
    const albums = await loadAlbums(me, infos.map(({ id }) => id)); // prettier-ignore
    await picturesReady(me, albums.slice(0, seenAtOnce).map((album) => imageUrl(me, album.backgroundAndCoverUrl, 'outside'))); // prettier-ignore
    return infos.flatMap((info) => {
      const album = albums.find(({ id }) => id === info.id);
      return album ? { id: info.id, info, album } : [];
    });
  });
  if (loaded) await host.show(ArchivePopup, loaded);
}
