import { outlet } from '../../../framework/screen/outlets.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

/** A hedgehog raises towers with flags from the player's spins, and two neighbours want them, too. */
export const Towers = topic('GB.Towers', {
  /** Answers when the arena has closed. */
  open: request('OpenTowersArena'),
  /** A neighbour has taken a place while the player spins. */
  towerSnatched: event('TowerSnatched'),
  /** Offers more flags. */
  showOffer: request<{ transactionSourceType: TransactionSourceType; showImmediately: boolean }>('ShowTowersOffer'),
});

/** Places in other screens that show the game: large enough to play, or a line that opens it. */
export const TowersOutlet = outlet('towers');
export const TowersMinimizedOutlet = outlet('minimized:towers');
