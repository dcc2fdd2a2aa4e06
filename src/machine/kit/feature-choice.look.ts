import { button, container, full, sprite, text } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { greysOut, onlyWithRoom, small } from '../look/parts.ts';

export const featureChoice: KitLook<'featureChoice'> = ({ hero }, theme) => ({
  around: {
    right: button(
      'btn_featureChoice',
      { size: [168, 162], narrow: small, states: greysOut() },
      sprite(`${theme}/panel`, { size: full }),
      halo(150, '#c8ff9a', { y: -38, alpha: 0.6 }),
      sprite(`${theme}/${hero}`, { at: 'top', y: 6, size: [54, 54], narrow: { y: 4 } }),
      text('machine_featureChoice', 'caption', { y: 4, size: [146, 50], wrap: true, fontSize: 21, ...onlyWithRoom }),
      container(
        { at: 'bottom', y: -9, size: [146, 36], narrow: { size: [90, 32] } },
        sprite('ui/button-gold-small', { size: full }),
        sprite(`${theme}/clover`, { at: 'left', x: 14, y: -2, size: [26, 26], narrow: { x: 6, size: [22, 22] } }),
        text('0', 'button-gold', {
          id: 'txt_featureCoins',
          size: full,
          margin: [42, 0, 12, 4],
          fontSize: 21,
          narrow: { margin: [30, 0, 8, 4] },
        }),
      ),
    ),
  },
});
