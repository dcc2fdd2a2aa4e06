import { container, full, on, repeat, sprite, to } from '../../engine/scenes/source.ts';
import type { WheelLook } from './parts.ts';

const changing = (tint: string) => [
  on('gap', to({ alpha: 0 }, 240)),
  on('flash', to({ tint }), repeat(3, to({ alpha: 0.9 }, 120), to({ alpha: 0.1 }, 140)), to({ alpha: 0 }, 100)),
];

/** For a `wheel` whose sectors come, go and change. An empty one is covered by the picture `gap`. */
export const changingSectors = (assets: string): Required<Pick<WheelLook, 'onSector' | 'labelStates'>> => ({
  onSector: (i) =>
    container(
      {
        id: `sector_${i}`,
        states: {
          default: on('gap', to({ alpha: 0 })),
          empty: on('gap', to({ alpha: 1 }, 200)),
          highlight: [
            on('flash', to({ tint: '#ff5a6c' }), repeat(4, to({ alpha: 0.9 }, 130), to({ alpha: 0.1 }, 130)), to({ alpha: 0 }, 100)),
            on('gap', to({ alpha: 1 }, 300)),
          ],
          best_wheel_anim: changing('#ffe25a'),
          slice_wheel_anim: changing('#b9f95a'),
          spins_wheel_anim: changing('#8fe6ff'),
        },
      },
      sprite(`${assets}/gap`, { id: 'gap', size: full, alpha: 0 }),
      sprite(`${assets}/beam`, { id: 'flash', size: full, alpha: 0, blend: 'add' }),
    ),
  labelStates: {
    default: to({ alpha: 1, scale: 1 }),
    hide_multiplayer: to({ alpha: 0, scale: 0.4 }, 300),
    show: [to({ alpha: 1 }), to({ scale: [0.2, 1] }, 380, 'spring')],
  },
});
