import { clip, container, forever, full, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { scene } from './sticky-reels.ts';

/** Whoever owns this sky rises over the reel, and looks over its edge for as long as it stays. */
export const look: Look = (theme) => ({
  scenes: {
    [scene]: container(
      {
        states: {
          static: on('riser', to({ y: 0 })),
          show: [
            sound('win-2'),
            par(on('riser', to({ y: [470, 0] }, 700, 'spring')), on('beams', to({ alpha: [0, 1] }, 500))),
            par(flare(600), burst(230)),
          ],
        },
      },
      clip({ size: full }, container({ id: 'beams' }, rays(760, '#fff3a0', { alpha: 0.22, blend: 'add', turnMs: 12_000 }))),
      glowingFrame('#fff0a0'),
      flash(),
      sparks,
      container(
        { id: 'riser', size: full },
        container(
          {
            at: 'top',
            y: -46,
            size: [120, 120],
            states: { nod: forever(to({ angle: -7 }, 800, 'linear'), to({ angle: 7 }, 800, 'linear')) },
            state: 'nod',
          },
          halo(190, '#ffe46a'),
          sprite(`${theme}/riser`, { size: full }),
        ),
      ),
    ),
  },
});
