import { solid } from '../../engine/input/touch.ts';
import { fills } from '../../engine/layout/layout.ts';
import { FillNode } from '../../engine/nodes/fill.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import { night } from '../popups/veil.ts';

/** Units: the room round a highlighted node, and the radius of its corners. */
const [padding, corner] = [10, 20];
const cornerSteps = 10;

/** The box of a node among the children of another one. */
export function boxIn(space: SceneNode, node: SceneNode, around = 0): Rectangle {
  const { x, y, width, height } = node.bounds();
  const [a, b] = [space.fromScreen({ x, y }), space.fromScreen({ x: x + width, y: y + height })];
  const [wide, high] = [Math.abs(a.x - b.x), Math.abs(a.y - b.y)];
  return { x: Math.min(a.x, b.x) - around, y: Math.min(a.y, b.y) - around, width: wide + 2 * around, height: high + 2 * around };
}

/** Where an area lies among the siblings of a target, in whole units and by its own scale alone. */
export function getAreaRectangle(target: SceneNode, area: SceneNode): Rectangle {
  const { x, y } = target.parent?.fromScreen(area.toScreen({ x: 0, y: 0 })) ?? target;
  return { x, y, width: Math.trunc(area.width * area.scaleX), height: Math.trunc(area.height * area.scaleY) };
}

/** What remains of an area with rounded holes in it, as boxes that don't overlap. */
export function boxesAround(width: number, height: number, holes: readonly Rectangle[]): Rectangle[] {
  const steps = Array.from({ length: cornerSteps + 1 }, (_, i) => (i * corner) / cornerSteps);
  const edges = holes.flatMap((hole) => steps.flatMap((step) => [hole.y + step, hole.y + hole.height - step]));
  const lines = [...new Set([0, height, ...edges.filter((y) => y > 0 && y < height)])].sort((a, b) => a - b);
  return lines.slice(1).flatMap((bottom, i) => {
    const y = lines[i]!;
    const gaps = holes.flatMap((hole) => gapAt(hole, (y + bottom) / 2)).sort((a, b) => a.from - b.from);
    const boxes: Rectangle[] = [];
    let x = 0;
    for (const { from, to } of [...gaps, { from: width, to: width }]) {
      if (from > x) boxes.push({ x, y, width: from - x, height: bottom - y });
      x = Math.max(x, to);
    }
    return boxes;
  });
}

function gapAt(hole: Rectangle, y: number): { from: number; to: number }[] {
  const depth = Math.min(y - hole.y, hole.y + hole.height - y);
  const inset = depth < corner ? corner - Math.sqrt(corner ** 2 - (corner - depth) ** 2) : 0;
  return depth < 0 ? [] : [{ from: hole.x + inset, to: hole.x + hole.width - inset }];
}

/**
 * Dims the screen except where the highlighted nodes are, and keeps fingers from what it dims. The nodes stay in their
 * scenes, so lists, layouts and animations go on as before.
 */
export class TutorialFadeNode extends SceneNode {
  override layout = fills;
  readonly highlighted = new Set<SceneNode>();
  #shape = '';

  /** Follows the nodes; call it in every frame. */
  update(): void {
    const holes = [...this.highlighted].filter((node) => !node.isDisposed).map((node) => boxIn(this, node, padding));
    const shape = JSON.stringify([this.width, this.height, holes]);
    if (shape === this.#shape) return;
    this.#shape = shape;
    const boxes = boxesAround(this.width, this.height, holes);
    for (const spare of this.children.slice(boxes.length)) spare.dispose();
    boxes.forEach(({ x, y, width, height }, i) => {
      if (!this.children[i]) this.add(Object.assign(new FillNode(this.game), { color: night, touch: solid }));
      this.children[i]!.place(x + width / 2, y + height / 2, width, height);
    });
  }
}
