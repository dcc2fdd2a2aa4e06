import { container, forever, full, on, par, sound, type SourceNode, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../look/light.ts';
import { clashScene, heroScene, staticScene } from './clash.ts';

interface Options {
  /** The pictures that bang together as it begins, and the sound of that. */
  readonly left: string;
  readonly right: string;
  readonly clang: string;
}

/** The scenes of a clash, but for its flying heroes. */
export const clashScenes = ({ left, right, clang }: Options): Record<string, SourceNode> => ({
  [clashScene]: container(
    {
      states: {
        show: [
          par(on('left', to({ x: [-700, -84], angle: [-60, 0] }, 300, 'in')), on('right', to({ x: [700, 84], angle: [60, 0] }, 300, 'in'))),
          sound(clang),
          par(flare(500), burst(320), to({ scale: [1.25, 1] }, 300, 'spring')),
          to({ alpha: 0 }, 160),
        ],
      },
    },
    sprite(left, { id: 'left', size: [210, 210] }),
    sprite(right, { id: 'right', size: [230, 230] }),
    halo(620, '#ffb04a', { id: 'flash', alpha: 0, blend: 'add' }), // not over all of the reels
    sparks,
  ),
  [heroScene]: container(
    { states: { charge: [par(flare(500), burst(90)), wait(80)] } },
    sprite('ui/reel-light', { size: full, margin: -3 }),
    flash('#9ad0ff'),
    sparks,
  ),
  [staticScene]: container(
    { states: { show: [sound(clang, 0.6), par(flare(300), burst(80), to({ scale: [1.8, 1] }, 260, 'spring'))] } },
    [-1, 0, 1].map((i) =>
      sprite('ui/star', {
        x: i * 34,
        y: -34 - (i ? 0 : 10),
        size: [32, 32],
        states: { reel: forever(to({ angle: 14 }, 260, 'linear'), to({ angle: -14 }, 260, 'linear')) },
        state: 'reel',
      }),
    ),
    flash('#ffe46a'),
    sparks,
  ),
});
