import { container, full, sound, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { pictureOfIcon, popsUp, sceneAt, small } from '../look/parts.ts';
import { hint, mainButton, pair, present } from '../look/popups.ts';
import { indicator, splashScene } from './repeat-win.ts';

export const repeatWin: KitLook<'repeatWin'> = ({ icon, scene }, theme, machine) => {
  const symbol = pictureOfIcon(machine, icon);
  return {
    around: {
      right: container(
        {
          id: indicator,
          size: [168, 112],
          narrow: small,
          hidden: true,
          states: [popsUp, { single: visible('txt_next', false), double: visible('txt_next') }],
        },
        sprite(`${theme}/panel`, { size: full }),
        sprite(`symbols/${symbol}`, { at: 'top', y: -30, size: [60, 60] }),
        text('machine_repeat_win', 'caption', { y: -14, size: ['88%', 20], fontSize: 19 }),
        text('', 'amount', { id: 'txt_current', y: 16, size: ['84%', 40], fontSize: 36 }),
        text('', 'number', { id: 'txt_next', at: 'bottom', y: -2, size: ['70%', 20], fontSize: 19 }),
      ),
    },
    scenes: {
      [splashScene]: container(
        { states: { show: [sound('coins'), to({ scale: [0.2, 1.2] }, 300, 'spring'), wait(250)] } },
        halo(220, '#ff8a20', { alpha: 1 }),
        text('', 'shout', { id: 'value', size: [170, 70], fontSize: 58 }),
      ),
      ...sceneAt(
        scene,
        present(
          theme,
          'machine_repeat_win',
          mainButton('btn_start'),
          pair(symbol, { x: 110, y: -100 }),
          container(
            { y: 34, size: [520, 100] },
            sprite('ui/panel-purple', { size: full }),
            text('', 'amount', { id: 'txt_repeatWin', size: full, margin: [30, 6, 30, 12], fontSize: 72 }),
          ),
          hint('machine_repeat_win_hint'),
        ),
      ),
    },
  };
};
