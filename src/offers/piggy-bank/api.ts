import { outlet } from '../../framework/screen/outlets.ts';
import { event, topic } from '../../runtime/bus.ts';
import { perSession } from '../../runtime/host.ts';
import { Observable, type Watchable } from '../../runtime/observable.ts';
import type { PageOption } from '../../store/pages/api.ts';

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
/** It is handed what the arena sells. */
export const PiggyStampCardsOutlet = outlet<Watchable<readonly PageOption[]>>('piggyStampCards');

/** The player's `piggyArenaBanner` messages. The in-app messages keep it up to date. */
export const piggyArenaBanners = perSession(() => new Observable<readonly { readonly url: string; readonly expiration: number }[]>([]));
