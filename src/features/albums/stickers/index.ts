/** Stickers: a set of its own for some weeks, in which each new one counts. */

import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { albumWidget } from '../glim-cards/api.ts';
import { Stickers } from './api.ts';
import { loadActiveSet, runningSet } from './challenge.ts';
import { payWaitingMilestones } from './prizes.ts';
import { showReceived, stickersCame } from './received.ts';
import { openActiveSet } from './set-screen.ts';

const stickersInGallery = albumWidget({
  type: 'STICKERS',
  title: 'stickers_title',
  picture: 'GlimCardsVer2/GlimStickers/sheet',
  // Counts the cards still marked as new. Without a running set the answer is undefined, not 0.
  async waiting(host) {
    const now = await loadActiveSet(host);
    return now?.set.cards.filter(({ isNew }) => isNew).length;
  },
  open: (host) => openActiveSet(host, 'GALLERY'),
});

/**
 * `activeSetId` asks only for the running set, since the id needs no album, while the widget's
 * count above has to load the cards. Milestones left unpaid elsewhere are made up for in the
 * lobby.
 */
export default feature({
  always: [
    stickersInGallery,
    answer(Stickers, { activeSetId: async (host) => (await runningSet(host))?.setId, openActiveSet, showReceived, stickersCame }),
  ],
  lobby: [payWaitingMilestones],
});
