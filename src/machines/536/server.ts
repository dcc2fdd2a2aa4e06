import { quizLadder } from '../../bonus/games/quiz-ladder/stand-in.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

export const serverRules: ServerRules = { bonusGames: [quizLadder] };
