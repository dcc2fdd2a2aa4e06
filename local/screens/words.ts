import { openGame } from '../../src/engine/game/open-game.ts';
import { words } from './gallery/words.ts';

const game = await openGame(document.body.appendChild(document.createElement('canvas')));
words(game);
Object.assign(window, { game });
