import { container, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { randomWildScene } from '../../machine/kit/wilds.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';

/** A flask that runs along a row. `pour` tips it and lets a drop fall, `splash` is where that lands. */
export const look: Look = (theme) => ({
  scenes: {
    [randomWildScene]: container(
      {
        states: {
          show: [sound('spin'), on('flask', to({ alpha: [0, 1] }, 160))],
          pour: [on('bottle', to({ angle: 125 }, 170)), on('drop', [to({ alpha: 1, y: -34 }), to({ y: 6 }, 130, 'in'), to({ alpha: 0 })])],
          splash: par(on('bottle', to({ angle: 0 }, 200)), flare(420), burst(120, 420)),
          hide: on('flask', par(to({ alpha: 0 }, 180), to({ scale: 0.4 }, 180))),
        },
      },
      container(
        { id: 'flask', at: 'left', size: [150, 138], alpha: 0 },
        flash('#a8ff70'),
        sparks,
        sprite('fx/halo', { id: 'drop', size: [46, 60], tint: '#b8ff6a', alpha: 0, blend: 'add' }),
        container({ id: 'bottle', y: -62, size: [112, 112] }, halo(150, '#a8ff70'), sprite(`${theme}/flask`, { size: [112, 112] })),
      ),
    ),
  },
});
