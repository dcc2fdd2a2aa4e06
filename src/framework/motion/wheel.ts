import { curves } from '../../engine/actions/easing.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Ease, type Step, tween } from '../../runtime/steps.ts';

const within = (value: number, period: number) => ((value % period) + period) % period;

/** Hears a wheel's angle in every frame, and ticks once whenever a peg between two sectors meets the pointer. `diameter` is a peg's, in degrees. */
export function wheelTickerSound(tick: () => void, sectors: number, diameter = 2): (angle: number) => void {
  const sector = 360 / sectors;
  // Counts the pegs whose near edge has passed, in each direction: a fast wheel jumps over whole pegs between two frames.
  const pegs = (angle: number, edge: number) => Math.floor((angle - sector / 2 + edge) / sector);
  let before: number | undefined;
  return (angle) => {
    const edge = before !== undefined && angle < before ? -diameter / 2 : diameter / 2;
    if (before !== undefined && pegs(angle, edge) !== pegs(before, edge)) tick();
    before = angle;
  };
}

export interface WheelSpin {
  readonly sectors: number;
  /** Counted clockwise from the one that lies under the pointer at the angle 0. */
  readonly stopAt: number;
  readonly turns?: number;
  readonly ms?: number;
  /** Slower and slower, unless said. */
  readonly ease?: Ease;
  readonly tick?: () => void;
}

/** Gets faster for so many milliseconds, turns evenly, and brakes. */
export function accelerated(ms: number, accelerationMs: number, brakingMs: number): Ease {
  const tooLong = Math.max(1, (accelerationMs + brakingMs) / Math.max(1, ms));
  const [up, down] = [accelerationMs, brakingMs].map((one) => one / tooLong / Math.max(1, ms)) as [number, number];
  const speed = 1 / (1 - (up + down) / 2);
  return (part) => {
    if (part < up) return (speed * part ** 2) / (2 * up);
    if (part > 1 - down) return 1 - (speed * (1 - part) ** 2) / (2 * down);
    return speed * (part - up / 2);
  };
}

/** Turns a wheel clockwise until it rests with the middle of a sector under the pointer at its top. */
export const spinWheel =
  (wheel: SceneNode, { sectors, stopAt, turns = 4, ms = 5000, ease = curves.out, tick = () => {} }: WheelSpin): Step =>
  () => {
    const from = wheel.angle;
    const way = turns * 360 + within((-stopAt * 360) / sectors - from, 360);
    const ticker = wheelTickerSound(tick, sectors);
    return tween(ms, (part) => ticker((wheel.angle = from + way * part)), ease);
  };
