import { container, forever, full, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { tail } from './scatter-icon-tail.ts';
import { scene } from './sticky-presets.ts';

const flames = [0, 1, 2, 3, 4];

export const look: Look = (theme) => ({
  scenes: {
    // A campfire burns round a wild that stays.
    [scene]: container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.6, 1], alpha: [0, 1] }, 360, 'spring'), flare(600), burst(150))],
        },
      },
      glowingFrame('#ffb84a', { margin: -2 }),
      [-1, 1].map((side) =>
        container(
          { x: side * 52, y: -34, size: [42, 42] },
          halo(90, '#ff8a2e', { blend: 'add', alpha: 0.8 }),
          sprite(`${theme}/flame`, {
            size: full,
            pivot: 'bottom',
            states: { burn: forever(to({ scaleY: 1.16, angle: side * 4 }, 210 + 30 * side), to({ scaleY: 0.92, angle: side * -4 }, 260)) },
            state: 'burn',
          }),
        ),
      ),
      flash('#ffb84a'),
      sparks,
    ),
    [tail]: container(
      {
        states: {
          show: [
            par(
              ...flames.map((i) => [
                wait(30 * i),
                on(`flame_${i}`, to({ alpha: 1, y: -30, scale: 1 }), to({ alpha: 0, y: -90 - 46 * i, scale: 0.3 }, 420)),
              ]),
              flare(420),
            ),
          ],
        },
      },
      flash('#ff8a2e'),
      flames.map((i) => sprite(`${theme}/flame`, { id: `flame_${i}`, x: (i % 2 ? 1 : -1) * 9 * i, size: [64, 64], alpha: 0 })),
    ),
  },
});
