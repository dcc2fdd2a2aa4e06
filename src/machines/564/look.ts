import { container, forever, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { highlightingAnimationId } from './jackpot-highlight.ts';
import { respinPopup } from './silk-respins.ts';

export const look: Look = (theme) => ({
  around: {
    inside: {
      jackpot: glowingFrame('#ffd86a', {
        id: highlightingAnimationId,
        size: [856, 58],
        margin: 0,
        alpha: 0,
        upright: { size: [690, 128] },
        states: {
          default: to({ alpha: 0 }, 160),
          anticipation: forever(to({ alpha: 1 }, 380, 'linear'), to({ alpha: 0.35 }, 380, 'linear')),
          win: [sound('win-3'), forever(to({ alpha: 1, brightness: 1.6 }, 160), to({ alpha: 0.6, brightness: 1 }, 160))],
        },
        state: 'default',
      }),
    },
    reels: container(
      {
        id: respinPopup,
        hidden: true,
        states: {
          show: [
            to({ visible: true, alpha: 1 }),
            sound('scatter-3'),
            par(
              on('smoke', to({ scale: [0.2, 1], alpha: [0, 1] }, 420)),
              on('genie', to({ y: [220, 0], scale: [0.2, 1] }, 560, 'spring')),
              on('words', to({ scale: 0 }), wait(240), to({ scale: 1 }, 380, 'spring')),
            ),
          ],
          static: wait(1100),
          hide: [to({ alpha: 0 }, 260, 'in'), to({ visible: false })],
        },
      },
      container({ id: 'smoke' }, rays(900, '#e0a0ff', { alpha: 0.7 }), halo(620, '#7a30d0', { alpha: 1 })),
      sprite(`${theme}/genie`, { id: 'genie', y: -50, size: [250, 250] }),
      text('machine_silk_respins', 'shout', { id: 'words', y: 128, size: [620, 110], fontSize: 84 }),
    ),
  },
});
