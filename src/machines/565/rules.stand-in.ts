import { homework } from '../../bonus/games/wizard-wheel/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [homework] };
