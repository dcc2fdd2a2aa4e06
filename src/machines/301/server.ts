import { sundialWheel } from '../../bonus/games/wheels/stand-in.ts';
import { weekendPromotion } from '../../machine/server/promotion.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = { bonusGames: [sundialWheel], features: { loveLetters: weekendPromotion() } };
