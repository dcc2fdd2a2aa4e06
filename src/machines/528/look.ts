import { container, full, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { fanScene } from './plumes.ts';

const shimmer = '#8affd8';

export const look: Look = (theme) => ({
  scenes: {
    [fanScene]: container(
      {
        states: {
          open: [
            sound('scatter-2'),
            par(
              on('light', to({ alpha: [0, 1], scale: [0.6, 1] }, 260)),
              on('fan', to({ scale: [0.9, 1.14] }, 340, 'spring')),
              flare(520),
              burst(150),
            ),
          ],
          close: par(on('fan', to({ scaleX: 0.5, alpha: 0 }, 260, 'in')), on('light', to({ alpha: 0 }, 260))),
        },
      },
      container({ id: 'light', alpha: 0 }, rays(420, shimmer, { turnMs: 6000 })),
      flash(shimmer),
      container({ id: 'fan' }, sprite(`symbols/${theme}-open-fan`, { size: full })),
      sparks,
    ),
  },
});
