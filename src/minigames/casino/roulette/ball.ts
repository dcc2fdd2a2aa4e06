import { curves } from '../../../engine/actions/easing.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { par, type Step, tween, wait } from '../../../runtime/steps.ts';
import { wheelNumbers } from '../places.ts';

/** Where the ball runs, in parts of the wheel's radius: the rim, and the pockets. */
const [rim, pocket] = [1.1, 0.56];
/** It leaves the rim, hits the pockets for the first time, and rests there, in parts of the whole time. */
const [falls, hits, rests] = [0.5, 0.62, 0.8];
const hops = 4;

/** How high it hops above the pockets, from 1 at the rim to 0 at rest. */
function heightOf(part: number): number {
  if (part <= falls) return 1;
  if (part >= rests) return 0;
  if (part < hits) return 1 - curves.in((part - falls) / (hits - falls));
  const hopping = (part - hits) / (rests - hits);
  return 0.45 * (1 - hopping) ** 2 * Math.abs(Math.sin(hops * Math.PI * hopping));
}

/** The ball runs against the wheel, hops over some pockets, and comes to rest in that of the number, which carries it on. */
export const rollBall =
  (disc: SceneNode, ball: SceneNode, number: number, ms: number): Step<Host> =>
  () => {
    const place = wheelNumbers.indexOf(number as (typeof wheelNumbers)[number]);
    if (place < 0) throw new Error(`The wheel has no number ${number}; it has 0 to 36.`);
    const from = disc.angle;
    const inPocket = (place * 360) / wheelNumbers.length;
    const radius = disc.width / 2;
    const draw = (part: number) => {
      disc.angle = from + 900 * (1 - (1 - part) ** 1.6);
      const ahead = 360 * 11 * (1 - clamp(part / rests, 0, 1)) ** 2;
      const angle = ((disc.angle + inPocket + ahead) * Math.PI) / 180;
      const far = radius * (pocket + (rim - pocket) * heightOf(part));
      Object.assign(ball, { x: far * Math.sin(angle), y: -far * Math.cos(angle) });
    };
    const hit = (i: number) => [wait(ms * (hits + ((rests - hits) * i) / hops)), sound('Casino/ball-hits')];
    return par(tween(ms, draw), sound('Casino/ball-rolls'), ...Array.from({ length: hops }, (_, i) => hit(i)));
  };
