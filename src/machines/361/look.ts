import { container, forever, full, on, par, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, line, mainButton, present } from '../../machine/look/popups.ts';
import { geckoScene } from './change-icon.ts';

/** What one field has won, its big wins above the small ones. */
const side = (name: 'left' | 'right', x: number, rows: number): SourceNode =>
  container(
    { x, y: -64, size: [262, 132] },
    sprite('ui/inset', { size: full }),
    sprite('ui/panel-gold', { at: 'left', x: 14, size: [50, rows * 17] }),
    [
      ['Big', 'machine_big_wins', -30],
      ['Low', 'machine_small_wins', 30],
    ].flatMap(([kind, caption, y]) => [
      text(String(caption), 'caption', { at: 'right', x: -14, y: Number(y) - 16, size: [176, 25], fontSize: 22, align: 'right' }),
      text('', 'amount', {
        id: `txt_${name}${kind}Win`,
        at: 'right',
        x: -14,
        y: Number(y) + 10,
        size: [170, 34],
        fontSize: 32,
        align: 'right',
      }),
    ]),
  );

export const look: Look = (theme) => ({
  around: {
    // On the frame, in the sun.
    reels: container(
      {
        id: 'gecko',
        at: 'top right',
        x: -30,
        y: -52,
        size: [110, 92],
        upright: { scale: 0.9, y: -44 },
        states: {
          wake: [sound('scatter-1', 0.7), to({ scale: 1.3 }, 120), par(to({ x: -90 }, 260, 'in'), to({ alpha: 0 }, 260, 'in'))],
          away: to({ alpha: 0 }, 200),
          sleep: par(to({ scale: 1, x: 0 }), to({ alpha: 1 }, 300)),
        },
      },
      sprite(`${theme}/gecko`, {
        size: [110, 110],
        states: { breathe: forever(to({ scaleY: 0.94 }, 1300, 'linear'), to({ scaleY: 1 }, 1300, 'linear')) },
        state: 'breathe',
      }),
    ),
  },
  scenes: {
    [geckoScene]: container(
      {
        states: {
          show: to({ scale: [0.3, 1], alpha: [0, 1] }, 160, 'spring'),
          change: [sound('coin', 0.7), par(flare(280), burst(110, 260), on('runner', to({ scale: 1.25 }, 80), to({ scale: 1 }, 120)))],
          hide: to({ scale: 0.3, alpha: 0 }, 200, 'in'),
        },
      },
      halo(190, '#a8ff6a', { alpha: 0.7 }),
      sprite(`${theme}/gecko`, { id: 'runner' }),
      flash('#a8ff6a'),
      sparks,
    ),
    'slot/popups/freespins/win@.object': present(
      theme,
      'machine_well_done',
      mainButton('btn_backToGame'),
      side('left', -142, 6),
      side('right', 142, 3),
      line('machine_total_win', { at: 'middle', y: 28, fontSize: 32, size: [300, 40] }),
      amount({ y: 102, size: [540, 100] }, 72),
    ),
  },
});
