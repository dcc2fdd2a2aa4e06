import { container, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, likeSymbol } from '../../machine/look/parts.ts';
import { upgradeScene } from './upgraded-scatters.ts';

export const look: Look = (theme) => ({
  scenes: {
    [upgradeScene]: container(
      {
        ...likeSymbol,
        states: {
          open: [
            sound(`${theme}/knock`),
            par(
              on('whole', to({ scale: [0.8, 1.15] }, 260, 'spring')),
              on('whole', to({ angle: -7 }, 70), to({ angle: 7 }, 90), to({ angle: -5 }, 80), to({ angle: 0 }, 70)),
            ),
            par(
              on('upper', to({ y: -92, angle: 24, alpha: 0.9 }, 300, 'out')),
              on('light', to({ alpha: 1 }, 160)),
              on('inside', to({ y: -14, scale: [0.4, 1.05] }, 380, 'spring')),
              burst(150),
            ),
            sound('scatter-2'),
            par(flare(320), on('upper', to({ alpha: 0 }, 200)), on('lower', to({ alpha: 0, y: 40 }, 240)), on('inside', to({ y: 0 }, 240))),
            wait(120),
          ],
        },
      },
      container({ id: 'light', alpha: 0 }, rays(320, '#ffe46a', { alpha: 0.9 })),
      container(
        { id: 'whole' },
        sprite(`symbols/${theme}-golden-doll`, { id: 'inside', y: 20, scale: 0.4 }),
        sprite(`${theme}/lower`, { id: 'lower' }),
        sprite(`${theme}/upper`, { id: 'upper' }),
      ),
      flash(),
      sparks,
    ),
  },
});
