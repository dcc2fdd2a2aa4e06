/** The mascot as a figure: it breathes, looks about, blinks and flaps. */

import type { Look, SourceNode } from '../../engine/scenes/source.ts';
import { forever, par, wait } from '../../engine/scenes/source.ts';
import { setAnimation, skeleton, SkeletonBuilder } from '../../engine/skeleton/source.ts';
import { type OwlPose, owlPoses } from './owl-poses.ts';

/** 0 at the one place, 1 at the other and beyond. */
const ramp = (value: number, from: number, to: number) => Math.min(1, Math.max(0, (value - from) / (to - from)));

function weights(x: number, y: number) {
  const [side, out] = [x < 160 ? 'left' : 'right', Math.abs(x - 160)];
  const [head, perch] = [ramp(y, 175, 145), ramp(y, 235, 247)];
  const ear = ramp(y, 62, 30) * ramp(out, 30, 70);
  const wing = (1 - head) * (1 - perch) * ramp(out, 72, 104);
  return { perch, body: 1 - head - perch - wing, head: head - ear, [`${side} ear`]: ear, [`${side} wing`]: wing };
}

const blink = { scaleY: [[0, 0], [80, 1], [130, 1], [260, 0]] } as const; // prettier-ignore
const flap = (angle: number) => ({ angle: [0, 1, 2, 3, 4, 5, 6].map((i) => [i * 150, i % 2 ? angle : 0] as const) });
const open = { scaleY: [[0, 0]] } as const;

const figure = new SkeletonBuilder('owl', 320, 301)
  .bone('perch', 160, 268)
  .bone('body', 160, 256, 'perch')
  .bone('head', 160, 160, 'body')
  .bone('left wing', 86, 124, 'body')
  .bone('right wing', 234, 124, 'body')
  .bone('left ear', 100, 66, 'head')
  .bone('right ear', 220, 66, 'head')
  .bone('left lid', 116, 64, 'head')
  .bone('right lid', 204, 64, 'head')
  .picture('owl', 'kit/mascot', [0, 0, 320, 301], weights, { cells: [14, 28] }) // so fine that a wing doesn't pull at the perch
  .picture('left lid', 'kit/mascot-lid', [70, 60, 92, 92], 'left lid')
  .picture('right lid', 'kit/mascot-lid', [158, 60, 92, 92], 'right lid')
  .animation('idle', {
    body: {
      scaleY: [
        [0, 1],
        [1200, 1.03],
        [2400, 1],
        [3600, 1.03],
        [4800, 1],
      ],
    },
    head: {
      angle: [
        [0, 0],
        [700, 0],
        [1200, -7],
        [2300, -7],
        [3000, 6],
        [4100, 6],
        [4800, 0],
      ],
    },
    'left ear': {
      angle: [
        [1100, 0],
        [1250, -12],
        [1500, 0],
      ],
    },
    'right ear': {
      angle: [
        [2900, 0],
        [3050, 12],
        [3300, 0],
      ],
    },
    'left lid': open,
    'right lid': open,
  })
  .animation('blink', { 'left lid': blink, 'right lid': blink })
  .animation('flap', { 'left wing': flap(16), 'right wing': flap(-16) })
  .animation('nods', {
    head: {
      angle: [
        [0, 0],
        [200, 9],
        [420, -3],
        [640, 9],
        [900, 0],
      ],
    },
  })
  .animation('waves', {
    'right wing': {
      angle: [
        [0, 0],
        [240, -64],
        [440, -40],
        [640, -64],
        [840, -40],
        [1200, 0],
      ],
    },
  })
  .animation('points', {
    'left wing': {
      angle: [
        [0, 0],
        [300, 58],
        [1500, 58],
        [1900, 0],
      ],
    },
    head: {
      angle: [
        [0, 0],
        [300, -10],
        [1500, -10],
        [1900, 0],
      ],
    },
  })
  .animation('listens', {
    head: {
      angle: [
        [0, 0],
        [400, 14],
        [1700, 14],
        [2100, 0],
      ],
    },
    'right ear': {
      angle: [
        [0, 0],
        [400, 24],
        [1700, 24],
        [2100, 0],
      ],
    },
  })
  .animation('cheers', { 'left wing': flap(52), 'right wing': flap(-52) });

const alive = par(
  setAnimation('idle', { loop: true }),
  forever(wait(1900), setAnimation('blink', { track: 1 }), wait(1300)),
  forever(setAnimation('flap', { track: 2 }), wait(6000)),
);

const posing = (pose: OwlPose) => [pose, pose === 'rests' ? alive : par(alive, forever(setAnimation(pose, { track: 3 }), wait(3400)))];
const states = Object.fromEntries(owlPoses.map(posing));

export const owl = (look: Look = {}): SourceNode => skeleton(figure, { state: 'rests', states, ...look });
