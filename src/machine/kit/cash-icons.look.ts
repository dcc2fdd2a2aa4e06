import { container, sound, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';

export const cashIcons: KitLook<'cashIcons'> = ({ scene }) => ({
  scenes: {
    [scene]: container(
      { states: { show: [sound('coins', 0.7), to({ scale: [0.2, 1.15] }, 240, 'spring')] } },
      halo(190, '#ffb020', { alpha: 1 }),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 58 }),
    ),
  },
});
