import { container, full, row, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { type Look, question } from '../../machine/look/parts.ts';
import { line, mainButton, present } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { coinGrabModes, isJackpotCoinGrabMode, reelEnginesOf, startPopupOf } from './modes.ts';

const places = range(12);
const filled = new Set([1, 4, 6, 7, 10]);

/** A small array of reels with what lies on it. */
const array = (symbol: string) =>
  container(
    { size: [208, 156] },
    sprite('ui/panel-blue', { size: full, margin: -10 }),
    container(
      { size: full, flow: 'down', columns: 4 },
      places.map((i) =>
        container(
          { size: [52, 52] },
          sprite('ui/inset', { size: full, margin: 2 }),
          filled.has(i) && sprite(`symbols/${symbol}`, { size: [46, 46] }),
        ),
      ),
    ),
  );

export const look: Look = (theme) => ({
  around: {
    right: question('btn_info', theme, 'symbols/shell', {
      up: to({ tint: '#ffffff' }, 160),
      dis: to({ tint: '#8a84a0' }, 160),
    }),
    reels: container(
      {
        id: 'info_tooltip',
        size: [600, 210],
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.7, 1] }, 260, 'spring')],
          hide: [to({ alpha: 0 }, 180, 'in'), to({ visible: false })],
        },
      },
      sprite('ui/panel-purple', { size: full }),
      ['shell', 'pearl'].map((symbol, i) => sprite(`symbols/${symbol}`, { at: i ? 'right' : 'left', x: i ? -18 : 18, size: [96, 96] })),
      text('machine_arrays_tooltip', 'body', { size: full, margin: [126, 20, 126, 24], wrap: true, fontSize: 25 }),
    ),
  },
  scenes: Object.fromEntries(
    coinGrabModes.map((mode) => {
      const isJackpot = isJackpotCoinGrabMode(mode);
      const symbol = isJackpot ? 'pearl' : 'shell';
      return [
        startPopupOf(mode),
        present(
          theme,
          'machine_coin_grab',
          mainButton('btn_start'),
          halo(520, isJackpot ? '#ffb0e8' : '#8adcff', { alpha: 0.7 }),
          row(
            { y: -46, gap: 40, size: ['own', 'own'] },
            reelEnginesOf(mode).map(() => array(symbol)),
          ),
          isJackpot &&
            ['mini', 'major'].map((tier, i) => emblem(tier, [], { x: i ? 244 : -244, y: -126, scale: 0.62, angle: i ? 12 : -12 })),
          line(`machine_${mode.toLowerCase()}`, { at: 'bottom', y: -42, fontSize: 34 }),
        ),
      ];
    }),
  ),
});
