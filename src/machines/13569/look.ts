import { container, forever, full, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { flare, flash, glowingFrame } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { stickyWildScene } from './machine.ts';

/** A bat drops from the ceiling, hangs on to the wild and sways there. */
export const look: Look = (theme) => ({
  scenes: {
    [stickyWildScene]: container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(on('bat', to({ y: [-150, 0] }, 420, 'spring')), to({ alpha: [0, 1] }, 160), flare(500))],
          move: [],
        },
      },
      glowingFrame('#d8a8ff'),
      flash('#b060ff'),
      container(
        { id: 'bat', size: full },
        sprite(`${theme}/bat`, {
          at: 'top',
          y: -14,
          size: [76, 76],
          pivot: 'top',
          states: { sway: forever(to({ angle: 10 }, 900, 'linear'), to({ angle: -10 }, 900, 'linear')) },
          state: 'sway',
        }),
      ),
    ),
  },
});
