import { container, full, par, row, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { burst, flare, flash, sparks } from '../look/light.ts';
import { medalNames } from './medals.ts';

/** Its face brings their pictures: `pictures: medalPictures`. */
export const medals: KitLook<'medals'> = (_, theme) => ({
  around: {
    left: container(
      { size: [168, 92], narrow: { size: [104, 92] }, upright: { size: [300, 104] } },
      sprite(`${theme}/panel`, { size: full }),
      row(
        { size: full, margin: [8, 8, 8, 8] },
        medalNames.map((medal) =>
          container(
            {
              id: `medal_${medal}`,
              states: { won: [sound('win-2'), par(to({ scale: [1.9, 1], angle: [-25, 0] }, 460, 'spring'), flare(600), burst(60))] },
            },
            flash(),
            sprite(`${theme}/medal-${medal}`, {
              y: -8,
              size: [50, 50],
              narrow: { size: [32, 32] },
              upright: { x: -22, y: 0, size: [62, 62] },
            }),
            text('', 'amount', {
              id: 'value',
              at: 'bottom',
              size: [46, 26],
              fontSize: 22,
              upright: { at: 'right', x: 2, size: [34, 26], scale: 1.6 },
            }),
            sparks,
          ),
        ),
      ),
    ),
  },
});
