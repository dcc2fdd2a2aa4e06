import type { Game } from '../game/game.ts';
import { RECORD } from '../render/table.ts';
import { SceneNode } from './node.ts';
import { registerProperties } from './properties.ts';
import { type Matrix2D, multiply, type Rectangle } from './values.ts';

/** Bits of `flags`. */
export const Inherits = { position: 1, angle: 2, scale: 4, all: 7 } as const;

function partOf({ a, b, c, d, x, y }: Matrix2D, flags: number): Matrix2D {
  const [width, height] = [Math.hypot(a, b), Math.hypot(c, d)];
  const turned = flags & Inherits.angle && width * height > 0 ? [a / width, b / width, c / height, d / height] : [1, 0, 0, 1];
  const [across, down] = flags & Inherits.scale ? [width, height] : [1, 1];
  const moves = flags & Inherits.position;
  return { a: turned[0]! * across, b: turned[1]! * across, c: turned[2]! * down, d: turned[3]! * down, x: moves ? x : 0, y: moves ? y : 0 };
}

/** From now on the node lies in what `change` makes of its parent's place on the screen. */
export function inheritAs(node: SceneNode, change: (parent: Matrix2D) => Matrix2D): void {
  const { game } = node;
  const inherited = new SceneNode(game); // lies in no other node
  inherited.worldTransform = () => change((node.parent ?? game.screen).worldTransform());
  node.follow(inherited);
  node.life.own(inherited);
  node.inherit = () => {
    if (!node.parent) return;
    const { floats, ints } = game.stage.world;
    const [from, to] = [node.parent.slot * RECORD, inherited.slot * RECORD];
    const [a, b, c, d, x, y] = floats.subarray(from) as unknown as [number, number, number, number, number, number];
    const own = change({ a, b, c, d, x, y });
    floats.set([own.a, own.b, own.c, own.d, own.x, own.y], to);
    ints[to + 6] = ints[from + 6]!;
  };
}

/** Draws the node as if this part of the screen were all of it. */
export function showInViewPort(node: SceneNode, viewPort: Rectangle): void {
  const { screen } = node.game;
  const { x, y, width, height } = viewPort;
  inheritAs(node, (parent) => multiply({ a: width / screen.width, b: 0, c: 0, d: height / screen.height, x, y }, parent));
  node.refine({ viewPort });
}

/** Takes only some of its parent's place, angle and scale: a cabin that stays upright on its wheel. */
export class TransformInheritanceNode extends SceneNode {
  #flags: number = Inherits.all;

  constructor(game: Game) {
    super(game);
    inheritAs(this, (parent) => partOf(parent, this.#flags));
  }

  get flags(): number {
    return this.#flags;
  }
  set flags(flags: number) {
    this.#flags = flags;
    this.game.stage.bend(this);
  }
}

registerProperties(TransformInheritanceNode, { InheritanceFlags: ['INT', 'flags'] });
