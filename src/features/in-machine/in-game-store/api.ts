import { event, request, topic } from '../../../runtime/bus.ts';
import type { CurrencyId } from '../../../runtime/server/kinds.ts';

/** Stores that a machine opens over its reels. */
export const InGameStore = topic('IN_GAME_STORE', {
  show: event('SHOW_IN_GAME_STORE'),
  /** The same above the popup that asks, until the player has left it. */
  visit: request('VISIT_IN_GAME_STORE'),
  /** It has nothing to sell, or nothing that it understands. */
  criticalError: event('IN_GAME_STORE_CRITICAL_ERROR'),
  /** Its door beside the reels: a machine may keep it locked for as long as the player can buy nothing. */
  lockButton: event('LOCK_IN_GAME_STORE_BUTTON'),
  unlockButton: event('UNLOCK_IN_GAME_STORE_BUTTON'),
  /** Whether the player could buy something there now, and whether there is anything at all. */
  checkAvailablePrice: request<void, { containsAvailablePrice: boolean; hasOffers: boolean }>('CHECK_AVAILABLE_PRICE', {
    containsAvailablePrice: false,
    hasOffers: false,
  }),
  /** Of all that is sold there for this currency; 0 where nothing is. */
  lowestPrice: request<CurrencyId, number>('GET_LOWEST_PRICE', 0),
});

/** The same for pages and partners. */
export const InGameStoreMessages = topic('GB.InGameStore', {
  show: event('ShowInGameStore'),
  /** The player has read that the store does not open. */
  error: event('InGameStoreError'),
  closed: event<{ wasSuccessfulPurchase: boolean }>('InGameStoreClosed'),
});
