import { request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';

/** What one sticker has brought beside itself. */
export interface StickerCardReceived {
  readonly cardId: number;
  readonly albumId: number;
  readonly iteration: number;
  readonly rewards: readonly Sku[];
}

export const Stickers = topic('GB.Stickers', {
  /** The set that can be collected now. */
  activeSetId: request<void, number | undefined>('GetActiveStickersSet'),
  /** Is told from where, and answers whether the set could be opened. */
  openActiveSet: request<string, boolean>('OpenActiveStickersSet', false),
  /** Shows a sticker that has just come. Answers whether the player wants to see its set. */
  showReceived: request<StickerCardReceived, boolean>('ShowStickerCardReceivedScreen', false),
  /** The albums have shown stickers. `cardIds` are the new ones among them, which are looked at once more; there may be none. */
  stickersCame: request<{ readonly albumId: number; readonly cardIds: readonly number[] }>('StickersCame'),
});
