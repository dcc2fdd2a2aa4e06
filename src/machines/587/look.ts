import { container, forever, full, looks, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, plaque, small, spark } from '../../machine/look/parts.ts';
import { hint, mainButton, present } from '../../machine/look/popups.ts';
import { coinScene, counterCrown, crownScene, herald, inviteScene } from './coronation.ts';

export const look: Look = (theme) => ({
  around: {
    inside: {
      freeSpinsCounter: container(
        {
          id: counterCrown,
          at: 'top',
          y: -56,
          size: [76, 76],
          alpha: 0,
          states: {
            retrigger: [
              sound('win-3', 0.6),
              par(to({ alpha: 1 }, 100), to({ y: [-160, 0], scale: [2, 1] }, 460, 'spring')),
              wait(500),
              to({ alpha: 0 }, 260),
            ],
          },
        },
        sprite(`${theme}/herald`, { size: full }),
      ),
    },
    lights: { coinGrab: ['#b83c60', '#ffd07a'] },
    reels: [
      // Beside the counter of the respins.
      {
        ...plaque(
          'ball',
          230,
          'ui/meter-purple',
          text('machine_free_spins', 'label', { at: 'left', x: 18, size: [140, 34], fontSize: 24, upright: { x: 12, size: [122, 30] } }),
          text('', 'amount', {
            id: 'txt_ballSpins',
            at: 'right',
            x: -14,
            size: [60, 42],
            fontSize: 36,
            upright: { x: -8, size: [44, 36] },
          }),
        ),
        x: 286,
        upright: { x: 264, y: 35, size: [184, 37] },
      },
    ],
    right: container(
      {
        id: herald,
        size: [168, 160],
        narrow: small,
        upright: { size: [120, 106] },
        states: {
          idle: [
            on('notes', to({ alpha: 0 }, 120)),
            on('horn', forever(to({ angle: -4 }, 1100, 'linear'), to({ angle: 4 }, 1100, 'linear'))),
          ],
          spin: [
            on('horn', repeat(Infinity, to({ angle: -16, scale: 1.08 }, 170), to({ angle: -10, scale: 1 }, 170))),
            on('notes', forever(to({ alpha: 1, x: 30, y: -20 }), par(to({ y: -80, x: 60 }, 620), to({ alpha: 0 }, 620, 'in')))),
          ],
        },
        state: 'idle',
      },
      halo(190, '#ffe07a', { alpha: 0.6 }),
      container({ id: 'horn' }, sprite(`${theme}/horn`, { size: [138, 138], narrow: { scale: 0.72 }, upright: { scale: 0.74 } })),
      text('♫', 'shout', { id: 'notes', size: [60, 60], fontSize: 52, alpha: 0 }),
    ),
  },
  scenes: {
    [inviteScene]: present(
      theme,
      'machine_coronation',
      mainButton('btn_start'),
      rays(560, '#fff0b0', { y: -40, alpha: 0.6 }),
      sprite(`${theme}/crown`, { x: -150, y: -46, size: [230, 230] }),
      text('', 'shout', { id: 'txt_respins', x: 140, y: -76, size: [200, 170], fontSize: 160 }),
      text('machine_respins', 'title', { x: 140, y: 34, size: [250, 46], fontSize: 40 }),
      hint('machine_coronation_hint'),
    ),
    [crownScene]: container(
      {
        states: {
          land: [
            sound('scatter-3'),
            par(on('crown', to({ y: [-320, 0], scale: [1.5, 1], alpha: [0, 1] }, 380, 'in')), [
              wait(340),
              par(flare(700), burst(260, 700)),
            ]),
            on('crown', to({ scaleY: 0.9 }, 80), to({ scaleY: 1 }, 260, 'spring')),
          ],
          win: on('crown', repeat(2, to({ scale: 1.08, angle: -4 }, 160), to({ scale: 1, angle: 4 }, 160)), to({ angle: 0 }, 100)),
        },
      },
      sprite('ui/panel-gold', { size: full, margin: 2 }),
      flash('#ffe07a'),
      looks(
        { id: 'size' },
        Object.fromEntries(
          (['Small', 'Medium', 'Big'] as const).map((size) => [
            size,
            halo({ Small: 260, Medium: 420, Big: 620 }[size], '#fff6b8', { alpha: 0.8 }),
          ]),
        ),
      ),
      container({ id: 'crown' }, sprite(`${theme}/crown`, { size: full, stretch: 'fit' })),
      sparks,
    ),
    [coinScene]: container(
      { states: { show: [sound('coins', 0.7), to({ scale: [0.3, 1.1] }, 240, 'spring')] } },
      spark('#ffd040'),
      text('', 'shout', { id: 'value', size: [190, 76], fontSize: 62 }),
    ),
  },
});
