import type { SceneNode } from '../engine/nodes/node.ts';
import type { Vector2D } from '../engine/nodes/values.ts';
import type { Life } from '../runtime/life.ts';
import { Signal } from '../runtime/signal.ts';

export type DragAxis = 'Horizontal' | 'Vertical' | 'Both';

/** Units that a finger must move before it drags instead of tapping. */
const slack = 12;

/** Lets a finger move a node; buttons within it still take taps. The signals tell where the finger is on the screen. */
export function draggable(life: Life, node: SceneNode, axis: DragAxis = 'Both') {
  const [started, moved, dropped] = [new Signal<Vector2D>(), new Signal<Vector2D>(), new Signal<Vector2D>()];
  let from: Vector2D | undefined;
  const finish = (touch: Vector2D) => {
    if (from) dropped.emit(touch);
    from = undefined;
  };
  const before = node.touch;
  node.touch = {
    drags: true,
    move(touch) {
      const [start, now] = [node.parent!.fromScreen(touch.start), node.parent!.fromScreen(touch)];
      const [x, y] = [axis === 'Vertical' ? 0 : now.x - start.x, axis === 'Horizontal' ? 0 : now.y - start.y];
      if (!from) {
        if (Math.hypot(x, y) < slack || !touch.capture(this)) return;
        from = { x: node.x, y: node.y };
        started.emit(touch);
      }
      Object.assign(node, { x: from.x + x, y: from.y + y });
      moved.emit(touch);
    },
    end: finish,
    cancel: finish,
  };
  life.own(() => void (node.touch = before));
  return { started, moved, dropped };
}
