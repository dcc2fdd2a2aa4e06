import { orchard } from '../../bonus/games/orchard/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [orchard] };
