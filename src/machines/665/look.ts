import { container, forever, full, on, par, repeat, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { grabScenes } from '../../machine/kit/coin-grab.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, small, spark } from '../../machine/look/parts.ts';
import { blueFlash, lightScene, panel, specialIconPath } from './special-icons.ts';

const blue = '#6ac8ff';

export const look: Look = (theme) => ({
  around: {
    lights: { coinGrab: ['#34508c', '#9ad8ff'] },
    right: container(
      {
        id: panel,
        size: [150, 168],
        narrow: small,
        upright: { size: [200, 112] },
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ scale: [0, 1] }, 360, 'spring')],
          hide: [to({ scale: 0 }, 220, 'in'), to({ visible: false })],
          grow: [sound('scatter-3'), par(on('value', to({ scale: [1.9, 1] }, 460, 'spring')), flare(700), burst(110, 700))],
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      rays(220, blue, { y: -20, alpha: 0.5, upright: { x: -48, y: 0 } }),
      sprite(`symbols/${theme}-blue-flash`, {
        y: -16,
        size: [84, 84],
        upright: { x: -48, y: 0, scale: 1 },
        narrow: { y: -10, scale: 0.8 },
      }),
      text('', 'shout', {
        id: 'value',
        y: 48,
        size: [138, 64],
        fontSize: 56,
        upright: { x: 44, y: 0, size: [104, 64], scale: 1 },
        narrow: { y: 26, scale: 0.72 },
      }),
      text('machine_blue_flash', 'caption', { at: 'top', y: 10, size: [126, 22], fontSize: 19, ...onlyWithRoom, upright: { gone: true } }),
      flash(blue),
      sparks,
    ),
  },
  scenes: {
    ...grabScenes(theme, {
      title: 'machine_photo_hunt',
      symbol: `${theme}-coin`,
      picture: `symbols/${theme}-1`,
      stays: 'machine_photos_stay',
      rule: 'machine_photo_hunt_rule',
    }),
    // The flash goes off, and glows on for as long as its symbol is on the reels.
    [specialIconPath(blueFlash)]: container(
      {
        states: {
          twink: [
            sound('scatter-2'),
            par(
              on('glow', to({ scale: [2.6, 1] }, 420)),
              on('value', repeat(2, to({ scale: 1.3 }, 110), to({ scale: 1 }, 150))),
              flare(520),
              burst(120),
            ),
          ],
        },
      },
      halo(230, blue, { id: 'glow', alpha: 0.7, blend: 'add' }),
      sprite(`symbols/${theme}-blue-flash`, {
        size: [138, 138],
        states: { glow: forever(to({ brightness: 1.35 }, 520), to({ brightness: 1 }, 520)) },
        state: 'glow',
      }),
      text('', 'shout', { id: 'value', y: 34, size: [130, 64], fontSize: 56 }),
      flash(blue),
      sparks,
    ),
    [lightScene]: spark(blue, text('', 'shout', { id: 'value', size: [120, 60], fontSize: 54 })),
  },
});
