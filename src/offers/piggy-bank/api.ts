import { outlet } from '../../framework/screen/outlets.ts';
import { event, topic } from '../../runtime/bus.ts';
import { perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';

/** Piggies fill with every spin. The player buys one and breaks it. */
export const PiggyBank = topic('GB.PiggyBankV2', {
  openArena: event('PiggyBankV2OpenArena'),
  /** Opens the arena, and there what this piggy holds. */
  openProgressInfo: event<{ piggyId: string }>('PiggyBankV2OpenProgressInfo'),
  piggyBought: event<{ piggyId: string }>('PiggyBankV2PiggyBought'),
  maxOutTooltipShowStarted: event<{ piggyId: string }>('PiggyBankV2MaxOutTooltipShowStarted'),
});

/** In the arena, the club and the stamp cards tell what a purchase brings them. */
export const PiggyClubOutlet = outlet('piggyClub');
export const PiggyStampCardsOutlet = outlet('piggyStampCards');

/** The player's `piggyArenaBanner` messages. The in-app messages keep it up to date. */
export const piggyArenaBanners = perSession(() => new Observable<readonly { readonly url: string; readonly expiration: number }[]>([]));
