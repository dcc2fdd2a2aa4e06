import { type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import { Signal } from '../../runtime/signal.ts';

/** With `bubbles` toasts still come: they stand above what is played beside the reels for as long as the player likes. */
interface Hold {
  readonly back: 'all' | 'bubbles';
}

/** What is open in the room without being a popup. */
export const noticeHolds = perSession(() => ({ open: new OwnedList<Hold>(), began: new Signal<Hold>() }));

/**
 * For what stands in the room without being a popup: a game over the reels, a menu, a guide, a bubble that the player has opened. The
 * tips, toasts and banners that are there go, and until the host ends no other one comes.
 */
export function holdNotices(host: Host, back: Hold['back'] = 'all'): void {
  const { open, began } = host.get(noticeHolds);
  const hold = { back };
  open.add(host, hold);
  began.emit(hold);
}
