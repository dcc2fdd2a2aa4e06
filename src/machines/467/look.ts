import { container, on, par, sprite, to, wait } from '../../engine/scenes/source.ts';
import { flare, flash } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { popcornScene } from './popping.ts';

/** Where each piece of popcorn flies, and how large it is. */
const pieces = [
  { x: -96, y: -104, size: 62 },
  { x: -44, y: -150, size: 78 },
  { x: 8, y: -118, size: 56 },
  { x: 52, y: -156, size: 72 },
  { x: 100, y: -96, size: 64 },
  { x: -12, y: -60, size: 84 },
];

export const look: Look = (theme) => ({
  scenes: {
    [popcornScene]: container(
      {
        states: {
          pop: par(
            flare(420),
            ...pieces.map(({ x, y }, i) => [
              wait(70 * i),
              on(
                `piece_${i}`,
                to({ x: 0, y: 0, alpha: 1 }),
                to({ x: x * 0.7, y, scale: [0.2, 1], angle: 2 * x }, 300, 'out'),
                to({ x, y: y + 150, angle: 4 * x, alpha: 0 }, 420, 'in'),
              ),
            ]),
          ),
        },
      },
      flash('#fff2b0'),
      pieces.map(({ size }, i) => sprite(`${theme}/popcorn`, { id: `piece_${i}`, size: [size, size], alpha: 0 })),
    ),
  },
});
