import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';

/** From where to where, as shares of the node's box. */
const swipes = {
  LEFT_TO_RIGHT: [0, 0.5, 1, 0.5],
  RIGHT_TO_LEFT: [1, 0.5, 0, 0.5],
  UP_TO_BOTTOM: [0.5, 0, 0.5, 1],
  BOTTOM_TO_UP: [0.5, 1, 0.5, 0],
} as const;
export type SwipeDirection = keyof typeof swipes;

export type Gesture =
  | readonly ['GTClick']
  | readonly ['GTSwipe', direction?: SwipeDirection]
  | readonly ['GTLongClick', ms: number]
  /** By so many units of the screen, from the middle of the node. */
  | readonly ['GTDrag', x: number, y: number, ms: number];

/** A tap of a hand, which slips a little. It takes no time: on a busy computer it might otherwise become a long press. */
export const handTap: Gesture = ['GTDrag', 8, 12, 0];

/** Touches a node as a finger would. It has been pressed when this answers; the rest of the gesture takes its time. */
export function perform(node: SceneNode, gesture: Gesture): boolean {
  const way = node.width > 0 && node.height > 0 && wayOf(node, gesture);
  if (way) void touch(node, ...way);
  return Boolean(way);
}

function wayOf(node: SceneNode, gesture: Gesture): readonly [from: Vector2D, to: Vector2D, ms: number] | undefined {
  // A little inside the edges, where the node surely is.
  const at = (x: number, y: number) => node.toScreen({ x: 2 + x * (node.width - 4), y: 2 + y * (node.height - 4) });
  const middle = at(0.5, 0.5);
  switch (gesture[0]) {
    case 'GTClick':
      return [middle, middle, 0];
    case 'GTLongClick':
      return [middle, middle, gesture[1]];
    case 'GTSwipe': {
      const [x, y, toX, toY] = swipes[gesture[1] ?? 'LEFT_TO_RIGHT'];
      return [at(x, y), at(toX, toY), 40];
    }
    case 'GTDrag':
      return [middle, { x: middle.x + gesture[1], y: middle.y + gesture[2] }, gesture[3]];
    default:
      return undefined;
  }
}

/** No mouse and no finger of the player has this number. */
const finger = -1;
/** A tool knows where it taps. It is never taken for a player who taps twice, however quick it is. */
const pauseMs = 1000;
let began = 0;

async function touch({ game: { touches } }: SceneNode, from: Vector2D, to: Vector2D, ms: number): Promise<void> {
  const half = () => new Promise((done) => setTimeout(done, ms / 2));
  began = Math.max(performance.now(), began + pauseMs);
  touches.down(finger, from, began);
  if (ms > 0) await half();
  touches.move(finger, to, began + ms / 2);
  if (ms > 0) await half();
  touches.up(finger, to, began + ms);
}
