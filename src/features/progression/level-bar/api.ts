import { event, request, topic } from '../../../runtime/bus.ts';

/** What the player has bought for their levels. */
export interface LevelBarBoosters {
  /** Until when levels pay more coins, and how many times as many. */
  readonly coins?: { readonly endsAt: number; readonly multiplier: number } | undefined;
}

export const LevelBar = topic('GB.LevelBar', {
  open: event('OpenLevelBar'),
  boosters: request<void, LevelBarBoosters>('GetLevelBarBoosters', {}),
  boostersUpdated: event('LevelBarBoostersUpdated'),
});
