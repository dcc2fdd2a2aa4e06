import { container, par, on, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';

/** The logo bursts onto the reels and flies off again. */
export const look: Look = (theme) => ({
  around: {
    reels: container(
      {
        id: 'explosion',
        hidden: true,
        states: {
          default: to({ visible: false }),
          show0: [
            to({ visible: true, alpha: 1 }),
            sound('big-win'),
            par(on('sign', to({ scale: [0, 1.7] }, 420, 'spring')), on('glow', to({ alpha: [0, 1] }, 200)), burst(360, 700)),
            wait(700),
            par(on('sign', to({ scale: 2.6 }, 260, 'in')), to({ alpha: 0 }, 260, 'in')),
            to({ visible: false }),
          ],
        },
      },
      container({ id: 'glow' }, halo(900, '#b46aff', { blend: 'add' }), rays(760, '#ff9ae0', { alpha: 0.6 })),
      sparks,
      sprite(`${theme}/logo`, { id: 'sign' }),
    ),
  },
});
