import type { Game } from '../engine/game/game.ts';
import { solid } from '../engine/input/touch.ts';
import { fills } from '../engine/layout/layout.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import { colorOf } from '../engine/nodes/values.ts';
import type { Brush } from '../engine/render/quads.ts';

const night = colorOf('#0a0220');

/** Darkens what lies behind it and keeps the finger from it. */
export class Veil extends SceneNode {
  override layout = fills;
  override touch = solid;

  constructor(game: Game) {
    super(game);
    this.alpha = 0;
  }

  override paint(brush: Brush): void {
    brush.fill(0, 0, this.width, this.height, night);
  }
}
