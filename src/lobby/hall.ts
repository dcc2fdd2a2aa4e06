import { Game } from '../engine/game/game.ts';
import type { ListNode } from '../engine/input/list.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { holder, rows, sceneView } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { type GameModel, games } from './catalogue.ts';
import { launch } from './launch.ts';
import { tile } from './tile.ts';

const Line = sceneView('Lobby/sceneLine.object', { line: holder('line') });

interface Line {
  readonly id: string;
  readonly games: readonly GameModel[];
}

/** The machines, as many side by side as the screen has room for. */
export async function hall(host: Host, list: ListNode): Promise<void> {
  const known = host.get(games);
  await host.wait(known.ready());
  const open = ({ gameId }: GameModel, tile: SceneNode) => launch(host, { machineId: gameId }, tile);
  const lines = rows(host, list, Line, (view, line: Line, me) => Promise.all(line.games.map((game) => tile(me, view.line, game, open))));
  const { screen, resized } = host.get(Game);
  const show = () => {
    const lanes = screen.width < screen.height ? 4 : 2;
    const all = known.getGameModelsByType('lobby');
    lines.show(
      Array.from({ length: Math.ceil(all.length / lanes) }, (_, i) => {
        const games = all.slice(i * lanes, (i + 1) * lanes);
        return { id: games.map(({ gameId }) => gameId).join(), games };
      }),
    );
  };
  host.on(known.changed, show);
  host.on(resized, show);
  show();
}
