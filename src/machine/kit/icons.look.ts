import { container, full, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { asOnWide, onlyWithRoom, small } from '../look/parts.ts';

export const icons: KitLook<'icons'> = ({ to: id }, theme) => ({
  around: {
    left: asOnWide(
      container(
        {
          id,
          size: [168, 104],
          narrow: small,
          states: { collect: [sound('coin'), to({ scale: [1, 1.12] }, 120), to({ scale: 1 }, 200, 'spring')] },
        },
        sprite(`${theme}/panel`, { size: full }),
        halo(100, '#ffffff', { y: -13, alpha: 0.3, narrow: { y: 0 } }),
        sprite('ui/chest', { y: -13, size: [66, 66], narrow: { y: 0 } }),
        text('machine_treasure', 'caption', { at: 'bottom', y: -9, size: [148, 28], fontSize: 23, ...onlyWithRoom }),
      ),
    ),
  },
});
