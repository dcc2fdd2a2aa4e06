import { curves } from '../../engine/actions/easing.ts';
import { solid } from '../../engine/input/touch.ts';
import { fills } from '../../engine/layout/layout.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { WHITE } from '../../engine/nodes/values.ts';
import type { Brush } from '../../engine/render/quads.ts';
import type { Host } from '../../runtime/host.ts';
import { tween } from '../../runtime/steps.ts';
import { night } from '../popups/veil.ts';

/** Units: the height of the strips from which the shade is made. */
const strip = 2;

/** Shades its parent except for a circle in the middle, and keeps fingers away. */
class TransitionNode extends SceneNode {
  override layout = fills;
  override touch = solid;
  #radius = 0;

  get circleRadius(): number {
    return this.#radius;
  }
  set circleRadius(radius: number) {
    this.#radius = radius;
    this.repaint();
  }

  override paint(brush: Brush): void {
    for (let y = 0; y < this.height; y += strip) {
      const away = y + strip / 2 - this.height / 2;
      const shade = this.width / 2 - Math.sqrt(Math.max(0, this.#radius ** 2 - away ** 2));
      if (shade > 0) for (const x of [0, this.width - shade]) brush.fill(x, y, shade, strip, WHITE);
    }
  }
}

/** Closes a circle over all that is in a node, or opens one. A closed one stays until its host ends or it is disposed. */
export async function centerScreenTransition(host: Host, over: SceneNode, ms: number, isOpening: boolean): Promise<TransitionNode> {
  const node = host.own(Object.assign(new TransitionNode(over.game), { color: night }));
  over.add(node);
  const draw = (part: number) => (node.circleRadius = ((isOpening ? part : 1 - part) * Math.hypot(over.width, over.height)) / 2);
  await host.animate(tween(ms, draw, isOpening ? curves.out : curves.in));
  if (isOpening) node.dispose();
  return node;
}
