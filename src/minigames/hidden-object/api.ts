import { event, request, topic } from '../../runtime/bus.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';

export interface HintsOffer {
  /** Where the player was. */
  readonly transactionSourceType: TransactionSourceType;
  /** The player waits for it; otherwise it comes when nothing else is on the screen. */
  readonly showImmediately?: boolean;
}

/** A picture with fifty things, some of which the player has collected with their spins and now looks for. */
export const HiddenObject = topic('HIDDEN_OBJECT', {
  /** Milliseconds that the round has left. */
  getLeftTime: request<void, number>('GET_LEFT_TIME_IN_ROUND', 0),
  /** The same answer, for whoever listens instead. */
  leftTime: event<number>('get_left_time_response'),
  /** A round is over, or was left. */
  played: event('MINI_GAME_PLAYED'),
  /** The panel has looked whether the bet can bring things. */
  eligibilityUpdated: event('HiddenObjectEligibilityUpdated'),
  /** Sells hints. False when the server has no offer for this player now. */
  sellHints: request<HintsOffer, boolean>('ShowHiddenObjectHintsOffer', false),
});
