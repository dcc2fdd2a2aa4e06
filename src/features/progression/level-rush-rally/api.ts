import { event, request, topic } from '../../../runtime/bus.ts';
import type { UserBonus } from '../../../store/user-bonuses/api.ts';

/** Where a rally leads next: the player must reach the level in time. */
export interface RallyMilestone {
  readonly finishLevel: number;
  readonly endsAt: number;
}

export const LevelRushRally = topic('LEVEL_RUSH_RALLY_TOPIC', {
  /** Answers when the player has left the rally. */
  open: request('OpenLevelRushRally'),
  /** Nothing while no rally runs. */
  milestone: request<void, RallyMilestone | undefined>('GetLevelRushRallyMilestone'),
  /** The player has taken the board that they have won, for whoever plays it. */
  bonusCollected: event<UserBonus & { bonusSkuId: string }>('LEVEL_RUSH_RALLY_BONUS_COLLECTED_EVENT'),
});
