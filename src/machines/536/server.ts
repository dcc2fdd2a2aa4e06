import { presents } from '../../bonus/games/presents/stand-in.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = { bonusGames: [presents] };
