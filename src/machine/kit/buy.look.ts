import { button, container, full, row, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { greysOut, onlyWithRoom, small } from '../look/parts.ts';
import { line, pair, present } from '../look/popups.ts';
import { type Options, sceneOf } from './buy.ts';

const offer = (theme: string, { name, title = `machine_${name}`, modes = [] }: Options, symbol: string, isFirst: boolean) =>
  present(
    theme,
    title,
    row(
      { at: 'bottom', y: 34, gap: 28, size: ['own', 80] },
      captionButton('btn_close', 'machine_not_now', { colour: 'blue', size: [220, 76] }),
      captionButton('btn_ok', 'machine_buy', { size: [250, 76] }),
    ),
    pair(symbol, { y: -90, scale: 1 }),
    sprite('ui/chest-open', { y: -96, size: [180, 180] }),
    line(isFirst ? 'machine_buy_explained' : 'machine_for', { at: 'middle', y: 22, fontSize: 28 }),
    container(
      { y: 94, size: [460, 84] },
      sprite('ui/inset', { size: full }),
      sprite('ui/gem', { at: 'left', x: 10, size: [64, 64] }),
      text('', 'amount', { id: 'txt_price', size: full, margin: [80, 4, 24, 8], fontSize: 56 }),
    ),
    modes.length > 1 && roundButton('btn_next', 'arrow-right', { at: 'right', x: 34, size: 76 }),
  );

export const buy: KitLook<'buy'> = (options, theme) => {
  const { name, title = `machine_${name}`, deal, modes = [0], route } = options;
  if (route) return {};
  const own = options.symbol ?? (deal === 'freeSpins' ? 'scatter' : undefined);
  const symbol = own ? `${theme}-${own}` : 'coin';
  const scenes = modes.flatMap((_, place) =>
    [false, true].map((isFirst) => [sceneOf(options, place, isFirst), offer(theme, options, symbol, isFirst)]),
  );
  return {
    around: {
      right: button(
        `btn_${name}`,
        { size: [168, 112], narrow: small, states: greysOut() },
        sprite(`${theme}/panel`, { size: full }),
        halo(100, '#ffe46a', { x: -50, y: -16, alpha: 0.5, narrow: { x: 0 } }),
        sprite(`symbols/${symbol}`, { at: 'left', x: 8, y: -16, size: [52, 52], narrow: { at: 'middle', x: 0 } }),
        text(title, 'caption', { at: 'right', x: -6, y: -16, size: [100, 60], wrap: true, fontSize: 20, ...onlyWithRoom }),
        container(
          { at: 'bottom', y: -9, size: [146, 32], narrow: { size: [88, 30] } },
          sprite('ui/button-gold-small', { size: full }),
          text('machine_buy', 'button-gold', { fontSize: 19, y: -1 }),
        ),
      ),
    },
    scenes: Object.fromEntries(scenes),
  };
};
