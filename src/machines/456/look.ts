import { container, forever, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { glintScene, shadowScene, street } from './transition.ts';

const sunlit = '#ffe9a0';

export const look: Look = (theme) => ({
  around: { reels: container({ id: street, at: 'right', x: 420, y: -40, size: [20, 20], upright: { x: 260, y: -120 } }) },
  scenes: {
    [flyIconScene]: container(
      { states: { turn: forever(on('scooter', to({ y: -10, angle: -7 }, 80), to({ y: 0, angle: 3 }, 90, 'in'))) } },
      halo(150, sunlit),
      sprite('fx/glint', { x: -64, y: 34, size: [70, 46], alpha: 0.7 }),
      container({ id: 'scooter' }, sprite(`${theme}/scooter`, { size: [150, 150], states: { ahead: to({ scaleX: -1 }) }, state: 'ahead' })),
    ),
    [shadowScene]: container(
      {
        states: {
          show: [
            sound(`${theme}/horn`),
            par(
              on('shade', to({ alpha: [0, 0.55] }, 220), to({ alpha: 0 }, 900, 'in')),
              on('light', to({ x: [-760, 760], alpha: [1, 0.4] }, 1100, 'linear')),
            ),
          ],
        },
      },
      sprite('fx/halo', { id: 'shade', size: [2400, 1700], tint: '#0a1030', alpha: 0 }),
      halo(620, sunlit, { id: 'light', alpha: 0, blend: 'add' }),
    ),
    [glintScene]: container(
      {
        states: { show: [sound('scatter-1', 0.7), par(flare(420), burst(100), repeat(2, to({ scale: 1.08 }, 90), to({ scale: 1 }, 120)))] },
      },
      glowingFrame(sunlit),
      flash(sunlit),
      sparks,
    ),
  },
});
