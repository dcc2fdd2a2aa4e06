import { build, holder, list, sceneView } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { Signal } from '../runtime/signal.ts';
import { bottomBar } from './bottom-bar.ts';
import { games } from './catalogue.ts';
import { hall } from './hall.ts';
import { topPanel } from './top-panel.ts';

const Lobby = sceneView('Lobby/scene@.object', {
  games: list('games'),
  banner: holder('banner'),
  topPanel: holder('topPanel'),
  bottomBar: holder('bottomBar'),
});

/** One visit to the lobby. It ends with the number of the machine that the player opens. */
export async function lobby(host: Host): Promise<number> {
  const view = await build(host, Lobby);
  const chosen = new Signal<number>();
  host.start(() => topPanel(host, view.topPanel));
  host.start(() => bottomBar(host, view.bottomBar));
  host.start(async (me) => {
    await me.wait(host.get(games).ready());
    hall(host, view.games, ({ gameId }) => chosen.emit(gameId));
  });
  return host.next(chosen);
}
