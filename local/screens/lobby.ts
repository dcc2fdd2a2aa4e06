import { openGame } from '../../src/engine/game/open-game.ts';
import { openScreen } from '../../src/framework/screen.ts';
import { TextResources } from '../../src/framework/texts.ts';
import { lobby } from '../../src/lobby/lobby.ts';
import { loadTexts } from '../../src/texts.ts';
import { guest } from '../guest.ts';

/** The lobby by itself: `/?screen=lobby`. */
const canvas = document.createElement('canvas');
document.body.append(canvas);
const [game, session, texts] = await Promise.all([openGame(canvas), guest(), loadTexts('en')]);
Object.assign(globalThis, { game });
const screen = openScreen(session, game, new TextResources(texts));
for (;;) {
  const visit = screen.child();
  console.log(`Machine ${await lobby(visit)}`);
  visit.end();
}
