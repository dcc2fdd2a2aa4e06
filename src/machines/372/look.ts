import { container, full, looks, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { type Look, likeSymbol } from '../../machine/look/parts.ts';
import { goldenPin, scene, tallWild } from './sticky-pins.ts';

/** A pin that stays, on the ground of its reel and in neon light. */
export const look: Look = (theme) => ({
  scenes: {
    [scene]: container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.25, 1] }, 320, 'spring'), flare(500), burst(120))],
        },
      },
      sprite(`${theme}/reel`, { size: full }),
      container(
        likeSymbol,
        looks(
          { id: 'kind' },
          {
            [`pin_${tallWild}`]: sprite(`symbols/${theme}-wild`),
            [`pin_${goldenPin}`]: sprite(`symbols/${theme}-golden-pin`),
          },
        ),
      ),
      glowingFrame('#ff9af0', { hue: 250, saturation: 1.5 }),
      flash('#ff7ae0'),
      sparks,
    ),
  },
});
