/** The menu of the open album: its cover on the left, and on the right what the player can read. */

import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, holder, label, picture } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Album, loadAlbum } from '../glim-cards/api.ts';
import {
  archivedAlbums,
  collectionInfo,
  countRecentCards,
  imageUrl,
  loadTutorial,
  showHistory,
  showRules,
  showTutorial,
  trackMenuClicked,
  trackShowMeTutorialClicked,
} from '../glim-cards/kit/api.ts';
import { AlbumMenu } from './api.ts';
import { showArchive } from './archive.ts';

const MenuPopup = popup(
  'GlimCardsVer2/AlbumMenu/sceneGCAlbumMenu@.object',
  {
    cover: picture('albumTitlePage', 'fit'),
    name: label('albumNameTxt'),
    topShadow: holder('rulesTopShadow'),
    tutorial: button('tutorialBtn'),
    rules: button('rulesBtn'),
    history: button('historyBtn'),
    historyCount: label('historyCountTxt'),
    archive: button('archiveBtn'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, album: Album, host) => {
    view.cover.picture = imageUrl(host, album.backgroundAndCoverUrl, 'outside');
    view.name.text = album.name;
    view.topShadow.visible = true;
    // What has nothing to show can't be tapped.
    view.tutorial.enabled = view.archive.enabled = false;
    host.start(async () => {
      const cards = await countRecentCards(host);
      view.historyCount.text = cards > 0 ? String(cards) : '';
    });
    host.start(async () => {
      const { pages, videoUrl } = await loadTutorial(host, album);
      view.tutorial.enabled = pages.length > 0 || videoUrl !== '';
    });
    host.start(async () => (view.archive.enabled = (await archivedAlbums(host)).length > 0));
    host.on(view.tutorial.tapped, () => (trackShowMeTutorialClicked(host), showTutorial(host, album)));
    host.on(
      view.rules.tapped,
      () => (trackMenuClicked(host, 'rules'), showRules(host, { collectionId: collectionInfo(host)?.collectionId ?? -1 })),
    );
    host.on(view.history.tapped, () => (trackMenuClicked(host, 'history'), showHistory(host, 'GlimCardsVer2/AlbumMenu/History')));
    host.on(view.archive.tapped, () => (trackMenuClicked(host, 'archive'), showArchive(host)));
  },
  { showing: 'empty' },
);

export default feature({
  always: [
    answer(AlbumMenu, {
      open: async (host, { albumId, iteration }) => void (await host.show(MenuPopup, await loadAlbum(host, albumId, iteration))),
    }),
  ],
});
