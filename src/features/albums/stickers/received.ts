/*
 * Shows a sticker that has just come and settles what the new ones have reached. `stickersCame`
 * picks one sticker of the running set, asks the server what it brought and calls `showReceived`
 * through the `Stickers` topic. The answer decides who pays the milestones: the set's page if it
 * opens, otherwise `stickersCame` itself.
 */
import { popup } from '../../../framework/popups/popup.ts';
import { closes, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { play } from '../../../runtime/steps.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';
import { type Card, cardsOf, loadAlbum } from '../glim-cards/api.ts';
import { drawBigCard } from '../glim-cards/kit/api.ts';
import { Stickers, type StickerCardReceived } from './api.ts';
import { loadActiveSet } from './challenge.ts';
import { payMilestones } from './prizes.ts';
import { StickersServer } from './server.ts';
import { openActiveSet } from './set-screen.ts';

const log = logger('ShowStickerCardReceivedScreenCommand', Category.FEATURE);

const Prize = sceneView('GlimCardsVer2/GlimStickers/Received/sceneStickerReward.object', {
  icon: holder('skuHolder'),
  caption: label('skuTxt'),
});
const ReceivedScreen = popup(
  'GlimCardsVer2/GlimStickers/Received/sceneStickerReceived@.object',
  {
    moment: states('stickerMoment', 'waits', 'sticks'),
    card: holder('stickerHolder'),
    rewards: holder('stickerRewards'),
    openSet: closes('openSetBtn', 'openSet'),
    close: closes('closeBtn', 'close'),
  },
  async (view, { card, rewards }: { card: Card; rewards: readonly Sku[] }, host) => {
    // Both are drawn before the animation starts, so it doesn't run over empty holders. The card
    // is a copy with `isNew` and `count` replaced; the album's own card keeps its values.
    await Promise.all([
      drawBigCard(host, view.card, { ...card, isNew: false, count: 1 }),
      showRewards(host, view.rewards, rewards, { tile: Prize }),
    ]);
    host.start((me) => me.animate(play(view.moment, 'sticks')));
  },
  { assets: 'GlimCardsVer2/GlimStickers', showing: 'empty' },
);

/**
 * True only for the button that opens the set. A card missing from the album ends in the same
 * catch as a failed load: it is logged while the host runs, then thrown on to whoever asked.
 */
export async function showReceived(host: Host, { albumId, cardId, iteration, rewards }: StickerCardReceived): Promise<boolean> {
  try {
    const card = cardsOf(await loadAlbum(host, albumId, iteration)).find(({ id }) => id === cardId);
    if (!card) throw new Error(`Album ${albumId} has no sticker ${cardId}.`);
    return (await host.show(ReceivedScreen, { card, rewards })) === 'openSet';
  } catch (error) {
    if (!host.ended) log.error('Failed to show sticker card received screen', error);
    throw error;
  }
}

/** The last new one is looked at, if it belongs to the set that runs. What all of them have reached is paid. */
export async function stickersCame(host: Host, { albumId, cardIds }: { albumId: number; cardIds: readonly number[] }): Promise<void> {
  void host.get(wallet).confirm(); // each of them has paid by itself, copies too
  const running = await host.attempt(loadActiveSet(host));
  // With `cardIds` 4, 9, 7, of which 4 and 9 belong to the set, this is 9. An empty list gives
  // undefined: nothing is shown, but the milestones are still paid below.
  const cardId = cardIds.findLast((id) => running?.set.cards.some((card) => card.id === id));
  if (!running) return;
  if (cardId !== undefined) {
    const about = { albumId, cardId, iteration: running.active.iteration };
    // If the server's answer can't be had, the sticker is shown all the same, only without
    // rewards.
    const received = (await host.attempt(host.ask(StickersServer.received, about))) ?? { ...about, rewards: [] };
    const wantsSet = await host.ask(Stickers.showReceived, received);
    // When the set can't be opened any more the answer is false, and the payment below takes over.
    if (wantsSet && (await openActiveSet(host, 'STICKER_RECEIVED'))) return; // its page has paid
  }
  await payMilestones(host, running.active.groupId);
}
