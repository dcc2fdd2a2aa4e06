import { clip, container, full, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { scene } from './special-anticipation.ts';

const bubbles = Array.from({ length: 9 }, (_, i) => ({ id: `bubble_${i}`, x: 360 - 90 * i, size: 18 + 11 * (i % 3) }));

/** It crosses the reels from the right, and bubbles rise behind it. */
export const look: Look = (theme) => ({
  scenes: {
    [scene]: container(
      {
        states: {
          show: [
            sound('anticipation'),
            par(
              on('light', to({ alpha: [0, 0.8] }, 200), to({ alpha: 0 }, 700)),
              on(
                'shark',
                to({ alpha: 1 }),
                par(to({ x: [640, -640] }, 900, 'linear'), [
                  to({ y: [110, -40], angle: [14, 0] }, 450, 'out'),
                  to({ y: 90, angle: -16 }, 450, 'in'),
                ]),
              ),
              ...bubbles.map(({ id }, i) =>
                on(id, to({ alpha: 0 }, 70 * (i + 1)), par(to({ y: [150, -190] }, 520, 'out'), to({ alpha: [1, 0] }, 520))),
              ),
            ),
          ],
        },
      },
      clip(
        { size: full },
        sprite('fx/halo', { id: 'light', size: ['140%', '140%'], tint: '#5ad0ff', alpha: 0, blend: 'add' }),
        bubbles.map(({ id, x, size }) => halo(size, '#e0ffff', { id, x, alpha: 0 })),
        sprite(`${theme}/hunter`, { id: 'shark', size: [300, 300], alpha: 0 }),
      ),
      glowingFrame('#8ae0ff'),
    ),
  },
});
