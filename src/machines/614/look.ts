import { container, forever, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { flame, major } from './cash-icons.ts';

export const look: Look = (theme) => ({
  around: {
    // A rocket that burns all fuel with the major jackpot on it.
    reels: container(
      {
        id: major,
        hidden: true,
        states: {
          show: [
            to({ visible: true, alpha: 1 }),
            sound('anticipation'),
            par(on('rocket', to({ y: [420, 0], scale: [0.5, 1] }, 560, 'spring')), on('words', to({ scale: [0.2, 1] }, 420, 'spring'))),
          ],
          fed: [sound('win-2'), par(on('rocket', to({ scale: 1.16 }, 120), to({ scale: 1 }, 320, 'spring')), flare(420), burst(230))],
          hide: [sound('win-3'), par(on('rocket', to({ y: -620 }, 620, 'in')), [wait(420), to({ alpha: 0 }, 260)]), to({ visible: false })],
        },
      },
      rays(700, '#c890ff', { alpha: 0.6 }),
      halo(460, '#7a3cff', { alpha: 0.8 }),
      container(
        { id: 'rocket' },
        halo(150, '#ffb03a', {
          y: 140,
          size: [120, 200],
          blend: 'add',
          states: { burn: forever(to({ scaleY: 1.25 }, 90), to({ scaleY: 0.9 }, 90)) },
          state: 'burn',
        }),
        sprite(`${theme}/rocket`, { angle: -45, size: [250, 250] }),
      ),
      text('MAJOR', 'shout', { id: 'words', y: 170, size: [420, 90], fontSize: 74 }),
      flash('#ffd86a'),
      sparks,
    ),
  },
  scenes: {
    [flame]: container(
      { states: { show: to({ scale: [0.4, 1] }, 140, 'spring') } },
      halo(170, '#ff6a2e', { alpha: 1, blend: 'add' }),
      halo(80, '#fff0b0', { alpha: 1 }),
      sprite('fx/glint', { size: [100, 100] }),
    ),
  },
});
