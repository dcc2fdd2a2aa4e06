import { container, on, par, sound, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';

export const winMultiplier: KitLook<'winMultiplier'> = ({ scene }) => ({
  scenes: {
    [scene]: container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(to({ alpha: [0, 1] }, 100), on('value', to({ scale: [3, 1], angle: [-14, 0] }, 380, 'spring'))),
            wait(450),
            on('light', to({ alpha: 0 }, 160)),
          ],
        },
      },
      container({ id: 'light' }, rays(620, '#ffe46a', { alpha: 0.9, turnMs: 9000 }), halo(420, '#3a1060', { alpha: 0.7 })),
      text('', 'shout', { id: 'value', size: [420, 240], fontSize: 210 }),
    ),
  },
});
