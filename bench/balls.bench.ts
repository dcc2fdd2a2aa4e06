/*
 * Compares 30 nodes that follow jackpot paths with 30 that merely get new coordinates. Each side
 * has a game of its own and passes the same 16 to `frame`, so what differs is the work of the
 * paths. These are built once, before any measuring.
 */
import { Game } from '../src/engine/game/game.ts';
import { SceneNode } from '../src/engine/nodes/node.ts';
import { pathsOf } from '../src/minigames/pachinko/paths.stand-in.ts';
import { buildJackpotPath, type PachinkoPath, playPaths } from '../src/minigames/pachinko/paths.ts';
import { range } from '../src/runtime/numbers.ts';
import { type Action, start } from '../src/runtime/steps.ts';
import { against } from './row.ts';

const many = 30;
const paths = pathsOf('heat', false)
  .jackpotBalls.slice(0, many)
  .map(({ gravity, path }): PachinkoPath => ({ gravity, path: buildJackpotPath(path) }));

/** Balls on a stage of their own. */
function stage() {
  const game = new Game();
  const nodes = range(many).map(() => new SceneNode(game));
  for (const node of nodes) game.screen.add(node);
  return { game, nodes };
}
const [ours, plain] = [stage(), stage()];
let falling: Action | undefined;
let frame = 0;

export default [
  against(
    'a frame with 30 falling balls, against 30 nodes that only move',
    () => {
      falling ??= start(
        playPaths(
          ours.nodes.map((node, i) => ({ node, path: paths[i]! })),
          () => {},
        ),
        {
          report(error) {
            throw error;
          },
        },
      );
      // False means that the balls are still falling. After anything else the action is dropped,
      // and the next call starts a new fall.
      if (falling.tick(16) !== false) falling = undefined;
      ours.game.frame(16);
    },
    () => {
      frame++;
      for (const node of plain.nodes) {
        node.x = frame % 500;
        node.y = frame % 700;
      }
      plain.game.frame(16);
    },
  ),
];
