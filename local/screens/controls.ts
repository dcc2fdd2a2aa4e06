/*
 * Opens a game on a new canvas with the controls page alone, and makes it global for the browser
 * tests.
 */
import { openGame } from '../../src/engine/game/open-game.ts';
import { controls } from './gallery/controls.ts';

const game = await openGame(document.body.appendChild(document.createElement('canvas')));
controls(game);
Object.assign(window, { game });
