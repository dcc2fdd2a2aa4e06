import { container, forever, full, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';

const sugar = '#ffb8e8';
const crumbs = [0, 1, 2, 3, 4, 5].map((i) => ({ x: 58 * Math.cos((i * Math.PI) / 3), y: 52 * Math.sin((i * Math.PI) / 3) }));

/** Sugar swirls round a lollipop that stays, and flies when it hops on. */
export const look: Look = () => ({
  scenes: {
    'slot/popups/RoamingWild/scene.object': container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.5, 1], alpha: [0, 1] }, 340, 'spring'), flare(600), burst(130))],
          move: repeat(4, on('swirl', to({ scale: 1.35 }, 200), to({ scale: 1 }, 200, 'in')), burst(120)),
        },
      },
      glowingFrame(sugar, { margin: -1 }),
      container(
        { id: 'swirl', size: full },
        container(
          { states: { turn: forever(to({ angle: [0, 360] }, 5200, 'linear')) }, state: 'turn' },
          crumbs.map((place, i) => sprite('fx/glint', { ...place, size: [34, 34], tint: i % 2 ? sugar : '#b8f0ff', blend: 'add' })),
        ),
      ),
      flash(sugar),
      sparks,
    ),
  },
});
