import { clip, container, full, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { flare, flash, glowingFrame } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';

/** The tower shakes, and syrup runs down over it. */
export const look: Look = () => ({
  scenes: {
    'slot/popups/superStack/scene.object': container(
      {
        states: {
          show: [
            sound('win-2'),
            par(to({ alpha: [0, 1] }, 120), to({ scaleY: [0.82, 1] }, 420, 'spring'), flare(600)),
            on('syrup', to({ y: [0, 440] }, 620, 'in')),
            wait(450),
            on('syrup', to({ alpha: 0 }, 260)),
          ],
        },
      },
      clip({ size: full }, sprite('355/syrup', { id: 'syrup', at: 'top', y: -460, size: ['100%', '80%'], alpha: 0.94 })),
      glowingFrame('#ffd27a'),
      flash('#ffd27a'),
    ),
  },
});
