import { container, repeat, sprite, to } from '../../engine/scenes/source.ts';
import type { Look } from '../../machine/look/parts.ts';

/** Spotlights that flash three times before a jackpot is told. */
export const look: Look = () => ({
  around: {
    reels: container(
      { id: 'JP_lights_anim', alpha: 0, states: { triple_lights_anim: [repeat(3, to({ alpha: 1 }, 140), to({ alpha: 0 }, 200))] } },
      [-1, 0, 1].map((side) => sprite('fx/rays', { x: side * 260, y: -207, size: [620, 620], tint: '#ffe46a', blend: 'add' })),
    ),
  },
});
