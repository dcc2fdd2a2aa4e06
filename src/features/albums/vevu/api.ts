/** What heroes wear: cards out of bags that cost hero coins. */

import { event, request, topic } from '../../../runtime/bus.ts';

export interface OpenVevu {
  readonly source: string;
  /** The bags at once. */
  readonly openStore?: boolean;
}

export const Vevu = topic('GB.Vevu', {
  /** Answers when the player has left the collection. */
  open: request<OpenVevu>('OpenVevuCollection'),
  arenaOpened: event('VevuArenaOpened'),
  arenaClosed: event('VevuArenaClosed'),
  /** Somebody needs the screen. */
  closeArena: event('CloseVevuArena'),
  /** Cards have come in another way: the open collection shows them. */
  updateSetsInfo: event('UpdateVevuSetsInfo'),
  purchaseStarted: event('VevuPurchaseStarted'),
  purchaseFinished: event('VevuPurchaseFinished'),
  bagOpens: event('VevuBagStartOpening'),
  /** The player has seen it come out of a bag. */
  cardReceived: event<{ readonly cardId: number; readonly isNew: boolean }>('VevuCardReceived'),
  /** They have tapped a bag that they can't pay. */
  notEnoughHeroCoins: event('VevuNotEnoughHeroCoins'),
  /** Only the bags; the collection stays. */
  closeStore: event('CloseVevuStore'),
  tutorialCompleted: event('VevuTutorialCompleted'),
});
