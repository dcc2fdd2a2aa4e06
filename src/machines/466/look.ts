import { container, full, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import type { Look } from '../../machine/look/parts.ts';

export const look: Look = (theme) => ({
  around: {
    top: container(
      {
        id: 'free_spins_win',
        y: -5, // above the frames
        size: [400, 38],
        hidden: true,
        upright: { at: 'top', y: 4, size: [400, 54] },
        states: {
          show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')],
          more: [sound('coin'), to({ scale: 1.1 }, 100), to({ scale: 1 }, 220, 'spring')],
          hide: to({ visible: false }),
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      sprite(`symbols/${theme}-golden-orchid`, { at: 'left', x: 10, size: [34, 34] }),
      text('machine_beds_win', 'caption', { at: 'left', x: 56, size: [120, 30], fontSize: 20, upright: { scale: 1.2 } }),
      text('', 'amount', { id: 'txt_win', at: 'right', x: -16, size: [190, 34], fontSize: 28 }),
    ),
  },
});
