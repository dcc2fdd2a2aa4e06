import { request, topic } from '../../runtime/bus.ts';

export const MysteryGift = topic('GB.MysteryGift', {
  /** Plays a gift that the player holds. Answers whether they have played it. */
  playBonus: request<{ bonusId: string }, boolean>('PLAY_MYSTERY_GIFT_BONUS', false),
  showCollectLaterPopup: request('SHOW_MYSTERY_GIFT_COLLECT_LATER_POPUP'),
});
