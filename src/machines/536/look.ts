import { container, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { Look } from '../../machine/look/parts.ts';

const colours = ['#ff5ac8', '#ffe46a', '#5ad8ff'];

/** Three spotlights flare up one after the other, then all together, before a jackpot is told. */
export const look: Look = () => {
  const flare = (i: number) => on(`spot_${i}`, par(to({ alpha: 1 }, 90), to({ scale: [0.4, 1], angle: [-25, 0] }, 260)));
  const lights = [
    colours.map((_, i) => [sound(`scatter-${i + 1}`), flare(i)]),
    repeat(3, to({ alpha: 0.3 }, 130), to({ alpha: 1 }, 130)),
    par(...colours.map((_, i) => on(`spot_${i}`, to({ alpha: 0 }, 200)))),
  ];
  return {
    around: {
      reels: container(
        { id: 'JP_lights_anim', states: { triple_lights_anim: lights } },
        colours.map((tint, i) =>
          container(
            { id: `spot_${i}`, x: (i - 1) * 280, y: -220, size: [900, 900], alpha: 0 },
            sprite('fx/rays', { size: [900, 900], tint }),
            halo(360, '#ffffff', { alpha: 1, blend: 'add' }),
          ),
        ),
      ),
    },
  };
};
