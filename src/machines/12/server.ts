import { weekendPromotion } from '../../machine/server/promotion.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = { features: { ownWins: weekendPromotion() } };
