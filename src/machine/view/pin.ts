import { layOut } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import type { Cell } from '../answer.ts';
import { CellView } from './cell-view.ts';

/** A cell or a node, in units of the screen. `size` and `symbolScale` count in those of the node `within` which it lies. */
export interface Target {
  readonly middle: Vector2D;
  readonly within: SceneNode;
  readonly size: { readonly width: number; readonly height: number };
  readonly symbolScale: number;
}

/** A scene or a symbol that a step has put into a holder. */
export interface Added {
  readonly root: SceneNode;
  /** Its path, unless it is a symbol. */
  readonly scene?: string;
  /** What is moved and disposed of: the root, or the box that gives it the size of a cell. */
  readonly box: SceneNode;
  /** The cell or node on which it stays, also when the screen turns. */
  on: string | undefined;
  /** It lies on these cells and wins in their place. */
  readonly covers?: readonly Required<Cell>[] | undefined;
  /** On the screen: where the symbol is that carries it, until that has left its reel. */
  readonly ride?: (() => Vector2D | undefined) | undefined;
}

const zoomOf = (node: SceneNode) => Math.hypot(node.worldTransform().a, node.worldTransform().b) || 1;

/** Lays the box over its target, as large as that is on the screen. */
export function pin({ box }: Added, { middle, within, size, symbolScale }: Target): void {
  Object.assign(box, box.parent!.fromScreen(middle), { scale: zoomOf(within) / zoomOf(box.parent!) });
  if (box instanceof CellView) return box.fit(size.width, size.height, symbolScale);
  Object.assign(box, { width: size.width, height: size.height });
  layOut(box);
}
