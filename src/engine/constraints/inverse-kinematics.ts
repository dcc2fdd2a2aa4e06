/** Bones are nodes, each in the one before it, and turn round their pivots. The first one carries the constraint. */

import { clamp } from '../../runtime/numbers.ts';
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { choice, registerProperties } from '../nodes/properties.ts';
import type { Vector2D } from '../nodes/values.ts';

/** Whether a bone only gets longer, or larger. */
const modes = ['Length', 'Uniform'] as const;
type Mode = (typeof modes)[number];

const minus = (one: Vector2D, other: Vector2D): Vector2D => ({ x: one.x - other.x, y: one.y - other.y });
const lengthOf = ({ x, y }: Vector2D) => Math.hypot(x, y);
const angleOf = ({ x, y }: Vector2D) => (Math.atan2(y, x) * 180) / Math.PI;
const times = (scale: Vector2D, { x, y }: Vector2D): Vector2D => ({ x: scale.x * x, y: scale.y * y });
const unscaled = { x: 1, y: 1 };

/** The scale with which a bone that ends at `end` is so long. */
function scaleFor(end: Vector2D, length: number, mode: Mode): Vector2D {
  if (mode === 'Length' && end.x !== 0) return { x: Math.sqrt(Math.max(0, length ** 2 - end.y ** 2)) / Math.abs(end.x), y: 1 };
  const both = length / (lengthOf(end) || length || 1);
  return { x: both, y: both };
}

/** `end` and `target` count from the bone's joint: the one in its own units, the other in those around it. */
export function solveTwoBones(end: Vector2D, target: Vector2D, compress: boolean, stretch: boolean, mode: Mode) {
  const scale = (lengthOf(target) > lengthOf(end) ? stretch : compress) ? scaleFor(end, lengthOf(target), mode) : unscaled;
  return { scale, angle: angleOf(target) - angleOf(times(scale, end)) };
}

export interface ThreeBoneIkResult {
  readonly scale: Vector2D;
  readonly angle1: number;
  readonly angle2: number;
}

/** `upper` and `lower` are where the first two bones end. The middle joint bends clockwise unless `bendDirection` is below 0. */
export function solveThreeBones(
  upper: Vector2D,
  lower: Vector2D,
  target: Vector2D,
  bendDirection: number,
  stretch: boolean,
  mode: Mode,
): ThreeBoneIkResult {
  const [one, two, way] = [lengthOf(upper), lengthOf(lower), lengthOf(target)];
  const cos = clamp((way ** 2 - one ** 2 - two ** 2) / (2 * one * two || 1), -1, 1);
  const bend = Math.acos(cos) * (bendDirection < 0 ? -1 : 1);
  const turn = Math.atan2(upper.y, upper.x) + bend;
  const end = { x: upper.x + two * Math.cos(turn), y: upper.y + two * Math.sin(turn) };
  const { scale, angle } = solveTwoBones(end, target, false, stretch && way > one + two, mode);
  return { scale, angle1: angle, angle2: (turn * 180) / Math.PI - angleOf(lower) };
}

/** Where its pivot lies in its parent. */
function jointOf(node: SceneNode): Vector2D {
  const [{ a, b, c, d, x, y }, { origin }] = [node.game.stage.transformOf(node.slot), node];
  return { x: a * origin.x + c * origin.y + x, y: b * origin.x + d * origin.y + y };
}
/** From the joint of a bone to that of the next. */
const endOf = (bone: SceneNode, next: SceneNode) => minus(jointOf(next), bone.origin);

/** Only what is different: a chain that rests costs no frame. */
function pose(bone: SceneNode, values: Partial<Record<'angle' | 'scaleX' | 'scaleY', number>>): void {
  for (const key of Object.keys(values) as (keyof typeof values)[]) if (Math.abs(bone[key] - values[key]!) > 1e-6) bone[key] = values[key]!;
}

abstract class IkNode extends SceneNode {
  target: SceneNode | undefined;
  bone2: SceneNode | undefined;
  /** It grows to reach a target that is too far away. */
  stretch = false;
  mode: Mode = 'Length';

  constructor(game: Game) {
    super(game);
    this.afterAnimations(() => {
      this.#solve();
      for (const inner of this.all(IkNode)) inner.#solve(); // they have moved with this one
    });
  }
  #solve(): void {
    const { target, bone2, parent } = this;
    if (!target || !bone2 || !parent || target.isDisposed) return;
    this.calculate(minus(parent.fromScreen(target.toScreen(target.origin)), jointOf(this)), bone2);
  }

  protected abstract calculate(target: Vector2D, bone2: SceneNode): void;
}

/** Turns so that its second bone lies toward the target. */
export class TwoBoneIkNode extends IkNode {
  /** It shrinks for a target that is too near. */
  compress = false;

  protected calculate(target: Vector2D, bone2: SceneNode): void {
    const { angle, scale } = solveTwoBones(endOf(this, bone2), target, this.compress, this.stretch, this.mode);
    pose(this, { angle, scaleX: scale.x, scaleY: scale.y });
  }
}

/** A shoulder that turns itself and its elbow, so that the hand reaches the target. */
export class ThreeBoneIkNode extends IkNode {
  bone3: SceneNode | undefined;
  bendDirection = 1;

  protected calculate(target: Vector2D, bone2: SceneNode): void {
    if (!this.bone3) return;
    const lower = times({ x: bone2.scaleX, y: bone2.scaleY }, endOf(bone2, this.bone3));
    const { angle1, angle2, scale } = solveThreeBones(endOf(this, bone2), lower, target, this.bendDirection, this.stretch, this.mode);
    pose(this, { angle: angle1, scaleX: scale.x, scaleY: scale.y });
    pose(bone2, { angle: angle2 });
  }
}

registerProperties(IkNode, { Stretch: ['BOOL', 'stretch'], CompressStretchMode: choice('mode', modes) });
registerProperties(TwoBoneIkNode, { Compress: ['BOOL', 'compress'] });
registerProperties(ThreeBoneIkNode, { BendDirection: ['INT', 'bendDirection'] });
