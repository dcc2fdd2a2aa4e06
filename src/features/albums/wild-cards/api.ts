import { event, request, topic } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { idle, type SyncContext } from '../../../runtime/turns.ts';

export interface ActiveWildCard {
  readonly id: string;
  /** Which cards it may become: `any`, `gold` … */
  readonly type: string;
  /** The moment from which it is worth nothing. */
  readonly expiration: number;
}

export const wildCardTypes = ['any', 'ordinary', 'gold', 'ace', 'shiny', 'beyond'] as const;
/** One that this game doesn't know yet looks like the one for any card. */
export const wildCardTypeOf = ({ type }: Pick<ActiveWildCard, 'type'>): (typeof wildCardTypes)[number] =>
  wildCardTypes.find((known) => known === type.toLowerCase()) ?? 'any';
export const wildCardPicture = (card: Pick<ActiveWildCard, 'type'>): string => `WildCard/ApplyScreen/card-${wildCardTypeOf(card)}`;

/** How many there are, and opening them, stands in the albums' own topic. */
export const WildCards = topic('GB.WildCards', {
  getActive: request<void, readonly ActiveWildCard[]>('GetActiveWildCards', []),
  /** Asks the server anew, for whoever is about to show them. */
  refresh: request('RefreshWildCards'),
  flowStarted: event('WildCardsFlowStarted'),
  flowEnded: event('WildCardsFlowEnded'),
  /** The player sees the cards among which they may choose. */
  applyScreenOpened: event('WildCardApplyScreenOpened'),
});

/** `const played = wildCardsSync(host)`, and `await played(host)` waits while the player uses a wild card. */
export const wildCardsSync = (host: Host): SyncContext => idle(host, WildCards.flowStarted, WildCards.flowEnded);
