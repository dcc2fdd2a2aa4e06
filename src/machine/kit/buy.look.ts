import { button, full, sprite, text } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { goldTag, greysOut, onlyWithRoom, small } from '../look/parts.ts';
import { amountBox, line, pair, present, twoButtons } from '../look/popups.ts';
import { type Options, sceneOf } from './buy.ts';

const offer = (theme: string, { name, title = `machine_${name}`, modes = [] }: Options, symbol: string, isFirst: boolean) =>
  present(
    theme,
    title,
    twoButtons(['btn_close', 'machine_not_now'], ['btn_ok', 'machine_buy']),
    pair(symbol, { y: -90, scale: 1 }),
    sprite('ui/chest-open', { y: -96, size: [180, 180] }),
    line(isFirst ? 'machine_buy_explained' : 'machine_buy_again', { at: 'middle', y: 22, fontSize: 28 }),
    amountBox('ui/gem', 'txt_price', { y: 94, size: [460, 84] }),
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
        halo(100, '#ffe46a', { x: -50, y: -16, alpha: 0.5, narrow: { x: 0 }, upright: { gone: true } }),
        sprite(`symbols/${symbol}`, {
          at: 'left',
          x: 8,
          y: -16,
          size: [52, 52],
          narrow: { at: 'middle', x: 0 },
          upright: { gone: true }, // too small there for the word on it
        }),
        text(title, 'caption', {
          at: 'right',
          x: -6,
          y: -16,
          size: [100, 60],
          wrap: true,
          fontSize: 20,
          ...onlyWithRoom,
          upright: { at: 'bottom', x: 0, y: -42, size: [86, 56], scale: 1.1 },
        }),
        goldTag('machine_buy'),
      ),
    },
    scenes: Object.fromEntries(scenes),
  };
};
