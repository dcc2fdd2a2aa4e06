import { event, request, topic } from '../../../../runtime/bus.ts';

export { validateRewardResult } from './reward.ts';
/** Also that of other jackpots with ranges of bets. */
export { JackpotInfo } from './server.ts';

export const HighRollerJackpot = topic('GB.HighRollerJackpot', {
  /** Somebody knows that the pools have changed. */
  needToUpdatePrizePools: event('NeedToUpdatePrizePools'),
  prizePoolsUpdated: event('PrizePoolsUpdated'),
  /** Asks whether the player wants to raise their bet to take part. */
  showEligibility: request<{ betFrom: number }, boolean>('ShowEligibilityPopup', false),
});
