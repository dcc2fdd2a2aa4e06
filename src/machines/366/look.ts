import { container, par, repeat, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { type Look, spark } from '../../machine/look/parts.ts';
import { coinScene } from './fast-cash.ts';

/** The gate swings up before the reels. */
export const look: Look = () => ({
  around: {
    reels: container(
      {
        id: 'gate',
        at: 'bottom',
        y: 6,
        size: [320, 160],
        hidden: true,
        upright: { scale: 0.9 },
        states: {
          show: [to({ visible: true }), sound('scatter-2'), par(to({ y: [150, 0] }, 300, 'spring'), to({ alpha: [0, 1] }, 120))],
          shake: [repeat(2, to({ angle: -2 }, 50), to({ angle: 2 }, 50)), to({ angle: 0 }, 50)],
          hide: [par(to({ y: 150 }, 240, 'in'), to({ alpha: 0 }, 240, 'in')), to({ visible: false })],
        },
      },
      halo(420, '#ffe9a0', { y: -60, alpha: 0.8 }),
      sprite('366/gate'),
      container({ id: 'gate_top', y: -104, size: [0, 0] }),
    ),
  },
  scenes: { [coinScene]: spark('#ffe46a', sprite('ui/coin', { y: 8 }), text('', 'shout', { id: 'value', size: [190, 70], fontSize: 50 })) },
});
