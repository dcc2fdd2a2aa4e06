import { loadTexts } from '../../src/app/texts.ts';
import { openGame } from '../../src/engine/game/open-game.ts';
import { openScreen } from '../../src/framework/screen/screen.ts';
import { TextResources } from '../../src/framework/texts.ts';
import { touch } from '../../src/framework/views/view.ts';
import { Lobby } from '../../src/lobby/api.ts';
import { lobby } from '../../src/lobby/lobby.ts';
import { lobbyModule } from '../../src/lobby/module.ts';
import { lobbySteps } from '../../src/lobby/steps.ts';
import { Machines } from '../../src/machine/api.ts';
import { after } from '../../src/runtime/signal.ts';
import { play } from '../../src/shell/play.ts';
import { device } from '../guest.ts';

/** The lobby without features: `/?screen=lobby`. Instead of a machine there is nothing, from which a touch leads back. */
const canvas = document.body.appendChild(document.createElement('canvas'));
const [game, app, texts] = await Promise.all([openGame(canvas), device(), loadTexts('en')]);
Object.assign(globalThis, { game });
await play(openScreen(app, game, new TextResources(texts)), {
  modules: [lobbyModule],
  steps: lobbySteps,
  lobby: { visit: lobby, opened: Lobby.opened, loaded: Lobby.loaded },
  machine: {
    opened: Machines.ready,
    async visit(host, machine) {
      await host.delay(600);
      host.publish(Machines.ready, { machine });
      await host.choice({ touch, late: after(5000) });
      return undefined;
    },
  },
});
