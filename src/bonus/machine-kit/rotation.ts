import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Ease, easeOut, move, type Step, tween } from '../../runtime/steps.ts';

export interface Rotation {
  readonly sectors: number;
  /** The sector that stops under the pointer. At an angle of 0 the first one stands there. */
  readonly to: number;
  /** Whole turns before it stops. */
  readonly turns?: number;
  readonly ms?: number;
  /** It is the needle that turns, over sectors that stand still. */
  readonly isNeedle?: boolean;
  /** Heard at each peg that passes the pointer. */
  readonly tick: string;
}

const gathering = 0.13; // of the time, until the wheel is at its fastest
const whole = gathering / 2 + (1 - gathering) / 3;
/** Slow to start, as heavy things are, and then slower and slower for a long time. */
const heavy: Ease = (part) =>
  (part < gathering ? part ** 2 / (2 * gathering) : gathering / 2 + ((1 - gathering) / 3) * (1 - ((1 - part) / (1 - gathering)) ** 3)) /
  whole;

const mostPushed = 30; // degrees
/** A peg reaches the pointer, pushes it aside and lets it snap back. `share` runs from peg to peg. */
const pushed = (share: number) => -mostPushed * Math.max(0, (share - 0.6) / 0.4) ** 1.5;

/** Draws a wheel back a little, lets it run, and stops it on a sector. The pegs between the sectors push the pointer, if there is one. */
export const rotate =
  (wheel: SceneNode, pointer: SceneNode | undefined, { sectors, to, turns = 5, ms = 5600, isNeedle = false, tick }: Rotation): Step =>
  () => {
    const width = 360 / sectors;
    const goal = isNeedle ? width * to : 360 - width * to;
    const [start, rest] = [wheel.angle - 16, pointer?.angle ?? 0];
    const way = turns * 360 + ((((goal - start) % 360) + 360) % 360);
    let passed = Math.floor(start / width + 0.5);
    return [
      move(wheel, { angle: start }, 380, easeOut),
      tween(
        ms,
        (part) => {
          wheel.angle = start + way * part;
          const pegs = wheel.angle / width + 0.5;
          if (pointer) pointer.angle = rest + pushed(pegs - Math.floor(pegs));
          if (Math.floor(pegs) === passed) return;
          passed = Math.floor(pegs);
          if (part < 1) wheel.game.sounds.play(tick);
        },
        heavy,
      ),
      () => {
        wheel.angle = goal % 360;
        if (pointer) pointer.angle = rest;
      },
    ];
  };
