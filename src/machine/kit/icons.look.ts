import { sound, text, to } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { onlyWithRoom, widget } from '../look/parts.ts';

export const icons: KitLook<'icons'> = ({ to: id }, theme) => ({
  around: {
    left: widget(
      id,
      theme,
      'ui/chest',
      { size: [168, 88], states: { collect: [sound('coin'), to({ scale: [1, 1.12] }, 120), to({ scale: 1 }, 200, 'spring')] } },
      text('machine_treasure', 'caption', { at: 'right', x: -12, size: [82, 30], fontSize: 19, ...onlyWithRoom }),
    ),
  },
});
