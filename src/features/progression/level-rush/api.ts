import { event, topic } from '../../../runtime/bus.ts';
import type { UserBonus } from '../../../store/user-bonuses/api.ts';

/** A race over some levels against the clock, with stars on the way. */
export const LevelRush = topic('LEVEL_RUSH_TOPIC', {
  open: event('OpenLevelRush'),
  /** The player has taken a star, for whoever plays the board that it holds. */
  bonusCollected: event<UserBonus & { bonusSkuId: string }>('LEVEL_RUSH_BONUS_COLLECTED_EVENT'),
});
