import { container, forever, looks, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';

export const look: Look = (theme) => ({
  around: {
    left: container(
      { size: [168, 168], narrow: small, upright: { size: [340, 112] } },
      sprite(`${theme}/panel`, { size: ['100%', '100%'] }),
      halo(150, '#fff0b0', { y: -22, alpha: 0.6, upright: { x: -104, y: 0 } }),
      looks(
        { id: 'jackpot_state' },
        {
          regular: container(
            {},
            sprite(`${theme}/full-nest`, { y: -28, size: [100, 100], narrow: { y: 0, scale: 0.8 }, upright: { x: -104, y: 0 } }),
            text('machine_nest_full', 'caption', {
              at: 'bottom',
              y: -8,
              size: [146, 44],
              wrap: true,
              fontSize: 19,
              ...onlyWithRoom,
              upright: { at: 'right', x: -14, y: 0, scale: 1.3 },
            }),
          ),
          low: container(
            {},
            sprite(`${theme}/empty-nest`, {
              y: -28,
              size: [100, 100],
              narrow: { y: 0, scale: 0.8 },
              upright: { x: -104, y: 0 },
              states: { sway: forever(to({ angle: 4 }, 900, 'linear'), to({ angle: -4 }, 900, 'linear')) },
              state: 'sway',
            }),
            text('machine_nest_low', 'caption', {
              at: 'bottom',
              y: -8,
              size: [146, 44],
              wrap: true,
              fontSize: 19,
              ...onlyWithRoom,
              upright: { at: 'right', x: -14, y: 0, scale: 1.3 },
            }),
          ),
        },
      ),
    ),
  },
});
