import { request, topic } from '../../../runtime/bus.ts';

/** Where a rally leads next: the player must reach the level in time. */
export interface RallyMilestone {
  readonly finishLevel: number;
  readonly endsAt: number;
}

export const LevelRushRally = topic('GB.LevelRushRally', {
  /** Nothing while no rally runs. */
  milestone: request<void, RallyMilestone | undefined>('GetLevelRushRallyMilestone'),
});
