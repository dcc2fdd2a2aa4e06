import { orchard } from '../../bonus/games/orchard/stand-in.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = { bonusGames: [orchard] };
