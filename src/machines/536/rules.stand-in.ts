import { quizLadder } from '../../bonus/games/quiz-ladder/stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';

export const serverRules: ServerRules = { bonusGames: [quizLadder] };
