import type { Game } from '../../engine/game/game.ts';
import { solid } from '../../engine/input/touch.ts';
import { fills } from '../../engine/layout/layout.ts';
import { FillNode } from '../../engine/nodes/fill.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { colorOf } from '../../engine/nodes/values.ts';

export const night = colorOf('#0a0220');

/** Darkens what lies behind it and keeps the finger from it. */
export class Veil extends FillNode {
  override layout = fills;
  override touch = solid;

  constructor(game: Game) {
    super(game);
    this.boxSize = game.screen.boxSize; // it covers at once, though it is laid out only with the next frame
    this.color = night;
    this.alpha = 0;
  }
}

/** Whether a popup lies in front of the node. */
export function isVeiled(node: SceneNode): boolean {
  const siblings = node.parent?.children ?? [];
  const inFront = siblings.slice(siblings.indexOf(node) + 1);
  return inFront.some((one) => one instanceof Veil || one.all(Veil).length > 0) || (node.parent !== undefined && isVeiled(node.parent));
}
