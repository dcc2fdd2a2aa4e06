import { fireflies } from '../../bonus/games/progress-picks/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [fireflies] };
