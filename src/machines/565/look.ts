import { container, forever, on, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { Look } from '../../machine/look/parts.ts';
import { collection } from './collection.ts';
import { logoGlowAnimId } from './logo-glow.ts';

export const look: Look = (theme) => ({
  around: {
    reels: halo(640, '#ffe08a', {
      id: logoGlowAnimId,
      at: 'top',
      y: -74,
      size: [640, 130],
      alpha: 0,
      blend: 'add',
      upright: { y: -96 },
      states: {
        show: forever(to({ alpha: 0.9 }, 700, 'linear'), to({ alpha: 0.4 }, 700, 'linear')),
        hide: to({ alpha: 0 }, 300),
      },
    }),
  },
  scenes: {
    [collection.flyIconResourcePath]: container(
      { states: { turn: on('page', to({ angle: [0, 360], scale: [1, 0.6] }, collection.collectingDuration)) } },
      halo(190, '#d0a0ff', { alpha: 0.9 }),
      sprite(`symbols/${theme}-page`, { id: 'page' }),
      sprite('fx/glint', { size: [110, 110] }),
    ),
  },
});
