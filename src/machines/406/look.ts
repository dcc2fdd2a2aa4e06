import { sprite } from '../../engine/scenes/source.ts';
import type { Look } from '../../machine/look/parts.ts';
import { hint, line, mainButton, present, total } from '../../machine/look/popups.ts';

/** A hand of slices. */
const slices = [-2, -1, 0, 1, 2].map((i) => sprite('symbols/coin', { x: i * 92, y: -66 + 9 * i * i, angle: i * 11, scale: 1.25 }));

export const look: Look = (theme) => ({
  scenes: {
    'slot/coinGrab/popups/start@.object': present(
      theme,
      'machine_fresh_slices',
      mainButton('btn_start'),
      slices,
      line('machine_slices_stay', { at: 'bottom', y: -66, fontSize: 40 }),
      hint('machine_slices_rule'),
    ),
    'slot/coinGrab/popups/win@.object': total(theme, 'machine_fresh_slices', 'coin'),
  },
});
