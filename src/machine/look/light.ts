/** Light for great moments: put `flash` and `sparks` into a scene, and play `flare` and `burst` in its states. */

import { forever, full, type Look, on, par, type SourceNode, sprite, to } from '../../engine/scenes/source.ts';

/** A frame of light round whatever its scene lies on. */
export const glowingFrame = (tint = '#ffffff', look: Look = {}): SourceNode =>
  sprite('ui/reel-light', {
    size: full,
    margin: -4,
    tint,
    states: { glow: forever(to({ alpha: 0.65 }, 520, 'linear'), to({ alpha: 1 }, 520, 'linear')) },
    state: 'glow',
    ...look,
  });

export const flash = (tint = '#ffe46a'): SourceNode =>
  sprite('fx/halo', { id: 'flash', size: ['220%', '170%'], tint, alpha: 0, blend: 'add' });
export const flare = (ms = 600) => on('flash', to({ alpha: 1 }), to({ alpha: 0 }, ms));

/** Glints that fly apart in `burst`, the further the larger. They begin apart: all in one place they would be a white blot. */
const ways = [0, 1, 2, 3, 4, 5, 6, 7].map((i) => ({ id: `spark_${i}`, x: Math.cos(i * 0.785 + 0.3), y: Math.sin(i * 0.785 + 0.3) }));
export const sparks = ways.map(({ id }) => sprite('fx/glint', { id, alpha: 0, blend: 'add' }));
export const burst = (reach: number, ms = 520) =>
  par(
    ...ways.map(({ id, x, y }) =>
      on(
        id,
        to({ x: 0.4 * x * reach, y: 0.4 * y * reach, scale: Math.min(1.8, reach / 95), alpha: 1 }),
        to({ x: x * reach, y: y * reach, scale: Math.min(1, reach / 110), alpha: 0 }, ms),
      ),
    ),
  );
