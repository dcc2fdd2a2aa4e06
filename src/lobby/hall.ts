/*
 * Fills the hall's list with lines of machine tiles once the catalogue is ready. The catalogue's
 * machines are grouped into lines, each line is built by fill, and the whole is grouped again when
 * the catalogue changes or the screen is resized. Tiles built in the first moments come in with an
 * animation. The scroll position is kept for the session, so that the player returns to where they
 * were.
 */
import { curves } from '../engine/actions/easing.ts';
import { Game } from '../engine/game/game.ts';
import type { ListNode, Spot } from '../engine/input/list.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { build, holder, rows, sceneView } from '../framework/view.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { move, par, wait } from '../runtime/steps.ts';
import { type GameModel, games } from './catalogue.ts';
import { launch } from './launch.ts';
import { type Line, lines } from './table.ts';
import { emptyTile, isLarge, tile } from './tile.ts';

const LineView = sceneView('Lobby/sceneLine.object', { line: holder('line') });
const Block = sceneView('Lobby/sceneBlock.object', { block: holder('block') });

/** Where the player has left the hall. */
const memory = perSession((): { spot?: Spot } => ({}));

/** The machines, and what stands between them. */
export async function hall(host: Host, list: ListNode): Promise<void> {
  const screen = host.get(Game);
  const known = host.get(games);
  await host.wait(known.ready());
  const open = ({ gameId }: GameModel, tile: SceneNode) => launch(host, { machineId: gameId }, tile);
  // Asked anew each time, since turning the device changes it: 4 tiles side by side upright, 2
  // lying.
  const lanes = () => (screen.screen.width < screen.screen.height ? 4 : 2);
  let isArriving = true;

  // Builds one line: a large tile, small ones, or both. Small tiles next to a large one go into a
  // block of their own; otherwise they stand in the line itself.
  const fill = async (me: Host, into: SceneNode, { large, small }: Line<GameModel, never>) => {
    const first = large ? [await tile(me, into, large, open)] : [];
    const place = large && small.length > 0 ? (await build(me, Block, into)).block : into;
    // A line without a large tile is filled up with empty ones: 3 machines in 4 lanes leave 1
    // place to fill.
    const missing = large ? 0 : lanes() - small.length;
    const others = await Promise.all([
      ...small.map((game) => tile(me, place, game, open)),
      ...Array.from({ length: missing }, () => emptyTile(me, place)),
    ]);
    // The tiles are built side by side and may be finished in any order; the index puts them back
    // into theirs.
    others.forEach((each, i) => (each.order = i));
    return [...first, ...others];
  };
  // Counts tiles over all lines, so the sixth one built waits 45 * 5 = 225, whichever line it is
  // in.
  let come = 0;
  const shown = rows(host, list, LineView, async (view, line: Line<GameModel, never>, me) => {
    const tiles = await fill(me, view.line, line);
    if (isArriving) for (const each of tiles) arrive(me, each, 45 * come++);
  });

  const show = () => shown.show(lines([], known.getGameModelsByType('lobby'), lanes(), (game) => isLarge(screen, game)));
  host.on(known.changed, show);
  host.on(screen.resized, show);
  show();

  const place = host.get(memory);
  // The spot is read when the host ends, and the next hall of this session finds it in the same
  // object.
  host.own(() => (place.spot = list.spot));
  if (place.spot) {
    while (list.end === 0) await host.next(list.ranged); // nothing can be scrolled before the first line is measured
    list.spot = place.spot;
  }
  // Lines built after this, as when the player scrolls on, show their tiles at once.
  await host.delay(600);
  isArriving = false;
}

/** The tiles come in one after the other. */
function arrive(host: Host, tile: SceneNode, after: number): void {
  // Set before the animation starts, so the tile isn't seen at full size while it waits its turn.
  tile.alpha = 0;
  tile.scale = 0.7;
  host.start((me) => me.animate(wait(after), par(move(tile, { scale: 1 }, 340, curves.spring), move(tile, { alpha: 1 }, 160, curves.out))));
}
