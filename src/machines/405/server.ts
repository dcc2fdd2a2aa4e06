import { seriesOf } from '../../bonus/games/orchard/series.ts';
import { orchard } from '../../bonus/games/orchard/stand-in.ts';
import { times } from '../../machine/server/reels.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = {
  bonusGames: [orchard],
  plays: (next, { freeSpins }) => times(next === 'freeSpin' ? seriesOf(freeSpins.mode).fields : 1, (field) => field),
};
