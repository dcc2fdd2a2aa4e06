import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { cellsOf, type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { amount, line, mainButton, present } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { counter, oopsPopupBalance, restorePopup, scatterTwink, shutterOn } from './chalet.ts';

const sides = ['left', 'right'] as const;
/** Both wings stand half open, so that the symbol behind them is still seen. */
const wings = (scaleX: number, ms: number) => sides.map((side) => on(side, to({ scaleX }, ms, ms ? 'spring' : 'out')));

const shutters = (theme: string, cell: string): SourceNode =>
  container(
    {
      id: shutterOn(cell),
      size: full,
      states: {
        default: [to({ alpha: 0 }), wings(0, 0)],
        closed: [to({ alpha: 1 }), wings(1, 0)],
        close: [to({ alpha: 1 }), sound('reel-stop-2', 0.7), par(...wings(1, 320)), wait(120)],
        open: [
          sound('scatter-1', 0.5),
          par(...wings(0.1, 300), on('light', to({ alpha: [0, 0.9] }, 160), to({ alpha: 0 }, 320))),
          to({ alpha: 0 }, 140),
        ],
      },
      state: 'default',
    },
    sprite('fx/halo', { id: 'light', size: ['150%', '130%'], tint: '#ffd27a', alpha: 0, blend: 'add' }),
    sides.map((side) =>
      container(
        { id: side, at: side, pivot: side, size: ['21%', '98%'] },
        sprite(`${theme}/shutter`, { size: full, ...(side === 'right' && { angle: 180, scaleY: -1 }) }),
      ),
    ),
  );

export const look: Look = (theme, machine) => ({
  around: {
    symbols: cellsOf(machine, (cell) => shutters(theme, cell)),
    left: container(
      { size: [168, 150], narrow: small, upright: { size: [150, 96] } },
      sprite(`${theme}/panel`, { size: full }),
      halo(130, '#ffc860', { y: -22, alpha: 0.6, upright: { x: -36, y: 0 } }),
      sides.map((side) =>
        sprite(`${theme}/shutter`, {
          x: side === 'left' ? -16 : 16,
          y: -22,
          size: [28, 76],
          narrow: { y: -14, scale: 0.8 },
          upright: { x: side === 'left' ? -52 : -24, y: -2, scale: 0.8 },
          ...(side === 'right' && { angle: 180 }),
        }),
      ),
      text('machine_closed_windows', 'caption', { at: 'bottom', y: -38, size: [150, 20], fontSize: 18, ...onlyWithRoom }),
      text('0 / 9', 'amount', {
        id: counter,
        at: 'bottom',
        y: -10,
        size: [130, 32],
        fontSize: 29,
        narrow: { y: -4, size: [90, 30] },
        upright: { at: 'right', x: -10, y: 0, size: [74, 34] },
      }),
    ),
  },
  scenes: {
    // The higher the note, the further right the reel.
    ...Object.fromEntries(
      range(5).map((reel) => [
        scatterTwink(reel),
        container(
          {
            states: {
              show: [
                sound(`scatter-${1 + Math.floor(reel / 2)}`, 0.6),
                par(flare(520), burst(120, 520), on('notes', to({ y: [10, -70], alpha: [1, 0] }, 620))),
              ],
            },
          },
          flash('#ffd27a'),
          sparks,
          text('♪', 'shout', { id: 'notes', size: [90, 90], fontSize: 70, alpha: 0 }),
        ),
      ]),
    ),
    [restorePopup]: container(
      { states: { hide: wait(0) } },
      {
        ...present(
          theme,
          'machine_oops',
          mainButton('btn_backToGame', {}, 'machine_back_to_game'),
          rays(420, '#ffe9a0', { y: 6, alpha: 0.4 }),
          line('machine_interrupted', { y: 12, fontSize: 28 }),
          sprite(`symbols/${theme}-1`, {
            y: -52,
            size: [150, 150],
            states: { squeeze: forever(to({ scaleX: 0.86 }, 520), to({ scaleX: 1.08 }, 520), repeat(1, wait(60))) },
            state: 'squeeze',
          }),
          amount({ y: 74, size: [440, 88] }, 62),
        ),
        id: oopsPopupBalance,
      },
    ),
  },
});
