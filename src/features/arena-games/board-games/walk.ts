import { layOut } from '../../../engine/layout/layout.ts';
import { byHand, type SceneNode } from '../../../engine/nodes/node.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { sound } from '../../../framework/motion/motion.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { Signal } from '../../../runtime/signal.ts';
import { par, tween } from '../../../runtime/steps.ts';
import { putThing } from '../kit/api.ts';
import { connectorLength } from './look.ts';

/** Column and row of a cell, from the upper left. The way begins below and turns at each end, as a snake does. */
export function placeOnBoard(
  cell: number,
  { width, height }: { readonly width: number; readonly height: number },
): { readonly column: number; readonly row: number } {
  const [row, step] = [Math.floor(cell / width), cell % width];
  return { column: row % 2 === 0 ? step : width - 1 - step, row: height - 1 - row };
}

/** Puts a view's root somewhere on a board, where the layout of the screen doesn't reach it. */
export function standAt(item: SceneNode, { x, y }: Vector2D, size: number): void {
  item.layout = byHand;
  item.place(x, y, size, size);
  layOut(item);
}

/** Draws what leads from one cell to another. Its picture stands upright, and begins below. */
export function putConnector(host: Host, into: SceneNode, picture: string, from: Vector2D, to: Vector2D): void {
  const [x, y] = [to.x - from.x, to.y - from.y];
  const angle = (Math.atan2(y, x) * 180) / Math.PI + 90;
  putThing(host, into, picture, { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2, angle }).scaleY = Math.hypot(x, y) / connectorLength;
}

/** Something that stands on a board and can go elsewhere. Whoever scrolls the board hears where it is. */
interface BoardItem {
  /** In units of the node in which its container lies. */
  position: Vector2D;
  readonly positionUpdate: Signal<Vector2D>;
}
export function boardItem(container: SceneNode, size: number): BoardItem {
  standAt(container, { x: 0, y: 0 }, size);
  const positionUpdate = new Signal<Vector2D>();
  return {
    positionUpdate,
    get position() {
      return { x: container.x, y: container.y };
    },
    set position({ x, y }) {
      Object.assign(container, { x, y });
      positionUpdate.emit({ x, y });
    },
  };
}

/** A step of the pawn's way over the board. */
export interface Leg {
  readonly cell: number;
  /** A ladder or a snake carries it there. */
  readonly isCarried: boolean;
}
/** Cell by cell, no further than the last one, and then to where ladders and snakes lead. */
export function legsOf(start: number, moves: number, last: number, jumpCells: readonly number[]): Leg[] {
  const landed = clamp(start + moves, start, last);
  return [
    ...range(landed - start).map((i) => ({ cell: start + i + 1, isCarried: false })),
    ...jumpCells.map((cell) => ({ cell, isCarried: true })),
  ];
}

/** How the hero of a game moves. */
interface Gait {
  readonly middleOf: (cell: number) => Vector2D;
  readonly hopMs: number;
  /** Units above the board in the middle of a hop. */
  readonly hopHeight: number;
  /** For each unit of the way, where something carries it. */
  readonly carryMs: number;
  readonly sounds: Readonly<Record<'hop' | 'up' | 'down', string>>;
}

/** Leads an item over the board. `reached` is told each cell on which it sets its foot. */
export async function walk(
  host: Host,
  item: BoardItem,
  legs: readonly Leg[],
  { middleOf, hopMs, hopHeight, carryMs, sounds }: Gait,
  reached: (leg: Leg) => unknown = () => {},
): Promise<void> {
  let before = -1;
  for (const leg of legs) {
    const [from, to] = [item.position, middleOf(leg.cell)];
    const [x, y] = [to.x - from.x, to.y - from.y];
    const ms = leg.isCarried ? Math.max(hopMs, Math.hypot(x, y) * carryMs) : hopMs;
    const heard = !leg.isCarried ? sounds.hop : leg.cell > before ? sounds.up : sounds.down;
    const go = tween(ms, (part) => {
      const height = leg.isCarried ? 0 : hopHeight * Math.sin(Math.PI * part);
      item.position = { x: from.x + x * part, y: from.y + y * part - height };
    });
    await host.animate(par(sound(heard), go));
    reached(leg);
    before = leg.cell;
  }
}
