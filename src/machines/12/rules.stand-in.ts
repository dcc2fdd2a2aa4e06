import { weekendPromotion } from '../../machine/stand-in/promotion.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { features: { ownWins: weekendPromotion() } };
