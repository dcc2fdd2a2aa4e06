import { container, full, on, par, sprite, to } from '../../engine/scenes/source.ts';
import { burst, flash, flare, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { goldScene } from './gold-icons.ts';

/** Light pours over the icon, and flies apart once it is golden. */
export const look: Look = () => ({
  scenes: {
    [goldScene]: container(
      {
        states: {
          transition: on('pour', to({ alpha: [0, 1], scale: [0.3, 1] }, 260)),
          static: par(on('pour', to({ alpha: 0 }, 320)), flare(320), burst(90, 380)),
        },
      },
      sprite('fx/halo', { id: 'pour', size: full, tint: '#ffd84a', alpha: 0, blend: 'add' }),
      flash('#ffd84a'),
      sparks,
    ),
  },
});
