import { timingOf } from '../../stand-in/flags.ts';
import { operators } from '../../stand-in/operators.ts';
import type { Player } from '../../stand-in/player.ts';
import { seasonAt } from '../../stand-in/time.ts';
import { lottoOf, requiredNumberOfDays } from '../lotto-bonus/stand-in.ts';
import type { FeaturePromo } from './server.ts';

/** The texts of a promotion begin with its name. */
export const promo = (name: 'lotto' | 'craze', season: number, action: string): FeaturePromo => ({
  id: `${name}-${season}`,
  title: `promo_${name}_title`,
  name: `promo_${name}_name`,
  line: `promo_${name}_line`,
  picture: `FeaturePromo/${name}`,
  action,
  actionData: '',
});

/** Newcomers, who have collected no bonus yet, find their own way first. */
function promosFor(player: Player): FeaturePromo[] {
  const { days, lastDay } = lottoOf(player);
  if (lastDay === 0) return [];
  const craze = promo('craze', seasonAt(timingOf('prizeCraze')(player)).id, 'OPEN_PRIZE_CRAZE_ARENA');
  return days >= requiredNumberOfDays ? [promo('lotto', lastDay, 'PLAY_LOTTO_BONUS'), craze] : [craze];
}

operators({ settings: { FEATURE_PROMOS: (player: Player) => ({ promos: promosFor(player) }) } });
