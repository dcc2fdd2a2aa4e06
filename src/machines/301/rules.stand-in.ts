import { sundialWheel } from '../../bonus/games/wheels/stand-in.ts';
import { weekendPromotion } from '../../machine/stand-in/promotion.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [sundialWheel], features: { loveLetters: weekendPromotion() } };
