import { container, forever, full, looks, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { multiplierScene, wildReelScene } from './stack-wilds.ts';

export const look: Look = (theme) => ({
  scenes: {
    /** A curtain falls over the reel, and its guest steps forward with a multiplier. */
    [wildReelScene]: container(
      {
        states: {
          open: [
            sound('spin'),
            par(to({ scaleY: [0, 1], y: [-200, 0] }, 320), on('guest', to({ alpha: 0 }))),
            on('guest', to({ alpha: 1 }), to({ scale: [0.2, 1] }, 420, 'spring')),
            sound('scatter-3'),
            par(flare(600), burst(220), on('badge', to({ alpha: 1 }), to({ scale: [2.4, 1] }, 340, 'spring'))),
          ],
        },
      },
      sprite('ui/panel-pink', { size: full, tint: '#d83850' }),
      glowingFrame('#ffd0a0'),
      halo(240, '#ff9070', { y: -50, alpha: 0.7 }),
      container(
        { y: -56, size: [140, 140] },
        looks(
          { id: 'guest' },
          { guest_16: sprite(`${theme}/vampire`, { size: [144, 144] }), guest_17: sprite(`${theme}/mist`, { size: [144, 144] }) },
        ),
      ),
      text('WILD', 'shout', { y: 52, size: ['94%', 60], fontSize: 52 }),
      container(
        { id: 'badge', at: 'bottom', y: -10, size: [110, 92], alpha: 0 },
        sprite('ui/burst-gold', { size: [104, 104] }),
        text('', 'shout', { id: 'txt_multiplier', size: [92, 66], fontSize: 54 }),
      ),
      flash('#ff8080'),
      sparks,
    ),
    /** What the guests make of a win together. */
    [multiplierScene]: container(
      {
        states: {
          show: [
            sound('win-3'),
            par(to({ alpha: [0, 1] }, 120), to({ scale: [3, 1], angle: [-20, 0] }, 460, 'spring')),
            wait(350),
            to({ scale: 0.5, y: -232 }, 320),
          ],
          blink: forever(to({ alpha: 0.35 }, 180), to({ alpha: 1 }, 180)),
          end: [to({ alpha: 1, scale: 0.7 }, 160), to({ scale: 0, alpha: 0 }, 260, 'in')],
        },
      },
      rays(620, '#ff9a70', { turnMs: 8000 }),
      sprite('ui/burst-red', { size: [360, 360] }),
      text('', 'shout', { id: 'txt_multiplier', size: [330, 240], fontSize: 200 }),
    ),
  },
});
