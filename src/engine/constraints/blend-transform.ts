import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';
import { inverse, type Matrix2D, multiply } from '../nodes/values.ts';
import { RECORD } from '../render/table.ts';

const parts = ['a', 'b', 'c', 'd', 'x', 'y'] as const;
const matrixOf = (part: (name: keyof Matrix2D, i: number) => number) =>
  Object.fromEntries(parts.map((name, i) => [name, part(name, i)])) as unknown as Matrix2D;

/** Stands between its own place and that of its target: a coin that leaves a hand. Its own numbers stay as they are. */
export class BlendTransformNode extends SceneNode {
  #target: SceneNode | undefined;
  #amount = 0;
  /** What it follows instead of its parent: the place from which its own numbers lead to the blend. */
  readonly #ground: SceneNode;
  /** Its target's place is being worked out, which in a faulty file may depend on this one. */
  #isAsking = false;

  constructor(game: Game) {
    super(game);
    this.#ground = new SceneNode(game);
    this.#ground.worldTransform = () => this.#groundBy((node) => node.worldTransform());
    this.follow(this.#ground);
    this.life.own(this.#ground);
  }

  get target(): SceneNode | undefined {
    return this.#target;
  }
  set target(target: SceneNode | undefined) {
    this.#target = target;
    this.game.stage.bend(this);
  }

  /** 0 is its own place, 1 the target's. */
  get amount(): number {
    return this.#amount;
  }
  set amount(amount: number) {
    this.#amount = amount;
    this.game.stage.bend(this);
  }

  override get leaders(): readonly (SceneNode | undefined)[] {
    return [this.parent, this.#target];
  }

  #groundBy(placeOf: (node: SceneNode) => Matrix2D): Matrix2D {
    const [around, own] = [placeOf(this.parent ?? this.game.screen), this.game.stage.transformOf(this.slot)];
    if (!this.#target || this.#target.isDisposed || this.#isAsking || own.a * own.d === own.b * own.c) return around;
    this.#isAsking = true;
    const [from, to] = [multiply(around, own), placeOf(this.#target)];
    this.#isAsking = false;
    const blend = matrixOf((part) => from[part] + (to[part] - from[part]) * this.#amount);
    return multiply(blend, inverse(own));
  }

  override inherit(): void {
    if (!this.parent) return;
    const { floats, ints } = this.game.stage.world;
    const drawn = (node: SceneNode) => (node.row > 0 ? matrixOf((_, i) => floats[node.slot * RECORD + i]!) : node.worldTransform());
    const ground = this.#groundBy(drawn);
    floats.set(
      parts.map((part) => ground[part]),
      this.#ground.slot * RECORD,
    );
    ints[this.#ground.slot * RECORD + 6] = ints[this.parent.slot * RECORD + 6]!;
  }
}

registerProperties(BlendTransformNode, { Amount: ['FLOAT', 'amount'] });
