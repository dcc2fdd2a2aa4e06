import type { Game } from '../game/game.ts';
import { RECORD } from '../render/table.ts';
import { SceneNode } from './node.ts';
import { registerProperties } from './properties.ts';
import type { Matrix2D } from './values.ts';

/** Bits of `flags`. */
export const Inherits = { position: 1, angle: 2, scale: 4, all: 7 } as const;

function partOf({ a, b, c, d, x, y }: Matrix2D, flags: number): Matrix2D {
  const [width, height] = [Math.hypot(a, b), Math.hypot(c, d)];
  const turned = flags & Inherits.angle && width * height > 0 ? [a / width, b / width, c / height, d / height] : [1, 0, 0, 1];
  const [across, down] = flags & Inherits.scale ? [width, height] : [1, 1];
  const moves = flags & Inherits.position;
  return { a: turned[0]! * across, b: turned[1]! * across, c: turned[2]! * down, d: turned[3]! * down, x: moves ? x : 0, y: moves ? y : 0 };
}

/** Takes only some of its parent's place, angle and scale: a cabin that stays upright on its wheel. */
export class TransformInheritanceNode extends SceneNode {
  #flags: number = Inherits.all;
  /** What it follows instead of its parent. It lies in no other node. */
  readonly #inherited: SceneNode;

  constructor(game: Game) {
    super(game);
    this.#inherited = new SceneNode(game);
    this.#inherited.worldTransform = () => partOf((this.parent ?? game.screen).worldTransform(), this.#flags);
    this.follow(this.#inherited);
    this.life.own(this.#inherited);
  }

  get flags(): number {
    return this.#flags;
  }
  set flags(flags: number) {
    this.#flags = flags;
    this.game.stage.bend(this);
  }

  override inherit(): void {
    if (!this.parent) return;
    const { floats, ints } = this.game.stage.world;
    const [from, to] = [this.parent.slot * RECORD, this.#inherited.slot * RECORD];
    const [a, b, c, d, x, y] = floats.subarray(from) as unknown as [number, number, number, number, number, number];
    floats.set(Object.values(partOf({ a, b, c, d, x, y }, this.#flags)), to);
    ints[to + 6] = ints[from + 6]!;
  }
}

registerProperties(TransformInheritanceNode, { InheritanceFlags: ['INT', 'flags'] });
