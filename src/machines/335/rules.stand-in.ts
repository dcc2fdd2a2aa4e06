import { sixteenJackpots } from '../../bonus/games/match-picks/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [sixteenJackpots] };
