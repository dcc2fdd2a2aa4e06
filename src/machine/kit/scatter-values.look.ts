import { container, full, on, par, row, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { small } from '../look/parts.ts';
import { coinScene, indicator, splash } from './scatter-values.ts';

const value = (symbol: string, id: string) =>
  row(
    { gap: 6, size: ['own', 44] },
    sprite(`symbols/${symbol}`, { size: [44, 44] }),
    text('', 'amount', { id, size: ['own', 40], fontSize: 30 }),
  );

export const scatterValues: KitLook<'scatterValues'> = (_, theme) => ({
  around: {
    right: container(
      {
        id: indicator,
        size: [168, 112],
        narrow: small,
        hidden: true,
        states: { freeSpins: to({ visible: true, scale: [0, 1] }, 320, 'spring'), default: to({ visible: false }) },
      },
      sprite(`${theme}/panel`, { size: full }),
      container({ flow: 'down', gap: 2, size: ['own', 'own'] }, value('emerald', 'txt_left'), value('coin', 'txt_right')),
    ),
    reels: container(
      {
        id: splash,
        size: [0, 0],
        states: { default: on('splashRays', to({ alpha: 0 })), anim: [sound('big-win'), on('splashRays', par(to({ alpha: [1, 0] }, 1400, 'in'), to({ scale: [0.3, 1.3] }, 1400)))] }, // prettier-ignore
      },
      rays(900, '#ffe070', { id: 'splashRays', alpha: 0 }),
    ),
  },
  scenes: {
    [coinScene]: container(
      { states: { show: [sound('coins'), to({ scale: [0.2, 1.2] }, 260, 'spring'), wait(200)] } },
      halo(200, '#ffd040', { alpha: 0.9 }),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 52 }),
    ),
  },
});
