import { container, forever, full, looks, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { type Look, onlyWithRoom, small, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { indicator, planets } from './planets.ts';

/** Below its picture, and beside it on an upright screen. */
const caption = (words: string) =>
  text(words, 'caption', {
    at: 'bottom',
    y: -14,
    size: [150, 22],
    fontSize: 19,
    ...onlyWithRoom,
    upright: { at: 'right', x: -14, y: 0, size: [100, 22], scale: 1.25 },
  });

export const look: Look = (theme) => ({
  around: {
    inside: withAnticipatorLayers,
    lights: { freeSpins_0: ['#5a6cff', '#1890ff'], freeSpins_1: ['#e04a5a', '#ff6a1a'], freeSpins_2: ['#e09a30', '#ffa010'] },
    left: container(
      { size: [168, 168], narrow: small, upright: { size: [250, 112] } },
      sprite(`${theme}/panel`, { size: full }),
      looks(
        { id: indicator, size: full },
        {
          default: container(
            {},
            sprite(`${theme}/saucer`, {
              y: -12,
              size: [112, 112],
              narrow: { y: 0, scale: 0.8 },
              upright: { x: -66 },
              states: { float: forever(to({ y: -18, angle: 4 }, 1400, 'linear'), to({ y: -8, angle: -4 }, 1400, 'linear')) },
              state: 'float',
            }),
            caption('machine_which_planet'),
          ),
          ...Object.fromEntries(
            planets.map(({ mode, picture }) => [
              `icon_${mode}`,
              container(
                {},
                halo(170, '#ffffff', { alpha: 0.4, blend: 'add' }),
                sprite(picture, { y: -12, size: [124, 124], narrow: { y: 0, scale: 0.75 }, upright: { x: -66 } }),
                caption(`machine_planet_${mode}`),
              ),
            ]),
          ),
        },
      ),
    ),
  },
});
