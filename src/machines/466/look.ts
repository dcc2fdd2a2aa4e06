import { container, full, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import type { Look } from '../../machine/look/parts.ts';

export const look: Look = (theme) => ({
  around: {
    top: container(
      {
        id: 'free_spins_win',
        at: 'left',
        x: 24,
        size: [330, 54],
        hidden: true,
        narrow: { at: 'middle', x: 0 },
        upright: { at: 'bottom', x: 0 },
        states: {
          show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')],
          more: [sound('coin'), to({ scale: 1.1 }, 100), to({ scale: 1 }, 220, 'spring')],
          hide: to({ visible: false }),
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      sprite(`symbols/${theme}-golden-orchid`, { at: 'left', x: 8, size: [46, 46] }),
      text('machine_beds_win', 'caption', { at: 'left', x: 60, size: [90, 40], fontSize: 17, wrap: true }),
      text('', 'amount', { id: 'txt_win', at: 'right', x: -16, size: [160, 44], fontSize: 32 }),
    ),
  },
});
