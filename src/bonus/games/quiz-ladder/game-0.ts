import { quizLadder } from './game.ts';
import { skins } from './skins.ts';

export default quizLadder(skins[0]);
