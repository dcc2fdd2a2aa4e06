import { windmill } from '../../bonus/games/wheels/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [windmill] };
