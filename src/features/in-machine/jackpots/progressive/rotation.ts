import type { SceneNode } from '../../../../engine/nodes/node.ts';
import type { Action, Step } from '../../../../runtime/steps.ts';

const degreesPerMs = 0.42;
/** It goes on for at least so many turns after the server has said where to stop. */
const turnsToStop = 2;

/** A wheel that turns clockwise until somebody says where it shall rest, and then loses speed evenly until it is there. */
export class WheelRotation {
  #angle = 0;
  #target: number | undefined;

  constructor(
    private readonly wheel: SceneNode,
    /** In every frame: the angle, its last step, and the ms until it rests, or Infinity. */
    private readonly updated: (angle: number, step: number, left: number) => void,
  ) {}

  /** Of the sector under the pointer, in degrees. */
  stop(target: number): void {
    this.#target = target;
  }

  readonly turn: Step = (): Action => {
    this.#target = undefined;
    let braking: { readonly from: number; readonly way: number; readonly ms: number; passed: number } | undefined;
    return {
      tick: (ms) => {
        if (this.#target === undefined) {
          if (ms < Infinity) this.#go(this.#angle + degreesPerMs * ms, Infinity);
          return false;
        }
        braking ??= this.#brake(this.#target);
        braking.passed = Math.min(braking.ms, braking.passed + ms);
        const left = 1 - braking.passed / braking.ms;
        this.#go(braking.from + braking.way * (1 - left ** 2), braking.ms - braking.passed);
        return left === 0;
      },
    };
  };

  #brake(target: number) {
    const from = this.#angle;
    const way = turnsToStop * 360 + ((((target - from) % 360) + 360) % 360);
    return { from, way, ms: (2 * way) / degreesPerMs, passed: 0 };
  }

  #go(angle: number, left: number): void {
    const step = angle - this.#angle;
    this.#angle = angle;
    this.wheel.angle = angle;
    this.updated(angle, step, left);
  }
}
