import { tremble } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import type { Life } from '../../runtime/life.ts';
import { Signal, type Source } from '../../runtime/signal.ts';

/** Lets a finger move a node; buttons within it still take taps. Tells where on the screen it lets go. */
export function draggable(life: Life, node: SceneNode): Source<Vector2D> {
  const dropped = new Signal<Vector2D>();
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
      const [x, y] = [now.x - start.x, now.y - start.y];
      if (!from) {
        if (Math.hypot(touch.x - touch.start.x, touch.y - touch.start.y) < tremble || !touch.capture(this)) return;
        from = { x: node.x, y: node.y };
      }
      Object.assign(node, { x: from.x + x, y: from.y + y });
    },
    end: finish,
    cancel: finish,
  };
  life.own(() => void (node.touch = before));
  return dropped;
}
