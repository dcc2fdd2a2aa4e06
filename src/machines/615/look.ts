import { container, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, small, widget, widgetCaption } from '../../machine/look/parts.ts';
import { panel, splashScene, tooltip, tooltipHolder } from './repeat-win.ts';

const swing = [to({ angle: 9 }, 120), to({ angle: -7 }, 160), to({ angle: 0 }, 300, 'spring')];

export const look: Look = (theme) => ({
  around: {
    // A medal hangs from its ribbon, with its price on a plate below, and on a smaller one that of the next series.
    left: container(
      { id: tooltipHolder, size: [168, 214], narrow: small, upright: { size: [262, 124] } },
      sprite(`${theme}/panel`, { size: full }),
      halo(150, '#bfe4ff', { y: -46, alpha: 0.6, upright: { x: -71, y: 0 } }),
      container(
        {
          id: panel,
          size: full,
          states: {
            default: par(on('medal', to({ tint: '#7a80a8' }, 200)), on('when', to({ alpha: 1 })), on('next', to({ alpha: 0 }))),
            single: par(on('medal', to({ tint: '#ffffff' }), swing), on('when', to({ alpha: 0 })), on('next', to({ alpha: 0 }, 200))),
            double: par(on('medal', to({ tint: '#ffffff' }), swing), on('when', to({ alpha: 0 })), on('next', to({ alpha: 1 }, 200))),
          },
        },
        sprite('symbols/medal', {
          id: 'medal',
          pivot: 'top',
          at: 'top',
          y: -14,
          size: [124, 124],
          narrow: { size: [78, 78], y: -8 },
          upright: { at: 'left', x: 4, y: 0, size: [112, 112] },
        }),
        text('machine_repeat_win', 'caption', {
          y: 20,
          size: [150, 20],
          fontSize: 19,
          ...onlyWithRoom,
          upright: { x: 48, y: -40, size: [150, 20] },
        }),
        container(
          {
            at: 'bottom',
            y: -38,
            size: [146, 42],
            narrow: { y: -4, size: [92, 32] },
            upright: { at: 'right', x: -12, y: -6, size: [142, 44] },
          },
          sprite('ui/inset', { size: full }),
          text('machine_free_spins', 'caption', { id: 'when', size: full, margin: [8, 2, 8, 2], fontSize: 19 }),
          text('', 'amount', { id: 'txt_current', size: full, margin: [8, 2, 8, 2], fontSize: 32 }),
        ),
        container(
          {
            id: 'next',
            at: 'bottom',
            y: -8,
            size: [104, 26],
            narrow: { gone: true },
            upright: { at: 'right', x: -27, y: 36, size: [112, 26] },
          },
          sprite('ui/inset', { size: full }),
          text('', 'number', { id: 'txt_next', size: full, margin: 3, fontSize: 19 }),
        ),
      ),
      container(
        {
          id: tooltip,
          size: [190, 66],
          hidden: true,
          states: {
            show: [
              to({ visible: true, alpha: 1 }),
              par(to({ scale: [0.2, 1] }, 360, 'spring'), flare(500), burst(120)),
              wait(1100),
              to({ alpha: 0 }, 220),
              to({ visible: false }),
            ],
          },
        },
        flash('#bfe4ff'),
        sparks,
        sprite('ui/ribbon-red', { size: full }),
        text('machine_next_series', 'title', { size: full, margin: [22, 6, 22, 12], fontSize: 22 }),
      ),
    ),
    right: widget(
      'best_win',
      theme,
      'symbols/trophy',
      { size: [168, 92], states: { anim: [sound('win-2'), to({ scale: [1, 1.16] }, 200, 'spring'), to({ scale: 1 }, 320)] } },
      widgetCaption('machine_best_win', { y: 10, size: [82, 40], wrap: true }),
      text('', 'amount', {
        id: 'txt_bestWin',
        at: 'bottom right',
        x: -12,
        y: -9,
        size: [86, 34],
        fontSize: 24,
        narrow: { at: 'bottom', x: 0, y: 0 },
      }),
    ),
  },
  scenes: {
    // Ice splinters where a medal pays into the win box.
    [splashScene]: container(
      {
        states: {
          anim: [
            sound('coins', 0.7),
            par(to({ scale: [0.4, 1.1] }, 260, 'spring'), flare(420), burst(190, 420)),
            wait(120),
            to({ alpha: 0 }, 140),
          ],
        },
      },
      halo(300, '#9ad8ff', { size: [340, 130], alpha: 0.9, blend: 'add' }),
      text('', 'shout', { id: 'value', size: [260, 84], fontSize: 66 }),
      flash('#d8f2ff'),
      sparks,
    ),
  },
});
