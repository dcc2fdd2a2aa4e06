import { container, forever, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { drive, taxiScene } from './taxis.ts';

export const look: Look = (theme) => ({
  around: {
    inside: {
      meter_rank: container({
        id: drive.flyIconPinCenterId,
        at: 'top left',
        x: 10,
        y: 12,
        size: [64, 64],
        narrow: { at: 'middle', x: 0, y: 0 },
      }),
    },
  },
  scenes: {
    [taxiScene]: container(
      {
        states: {
          stop: [
            sound(`${theme}/horn`, 0.8),
            par(to({ alpha: [0, 1] }, 90), to({ x: [130, 0] }, 260)),
            on('car', to({ angle: 7 }, 80), to({ angle: 0 }, 120)),
          ],
          drive: forever(
            on('car', to({ y: -5, angle: -3 }, 70, 'linear'), to({ y: 0, angle: 2 }, 70, 'linear')),
            on('dust', to({ alpha: [0.9, 0.2], scale: [0.4, 1.2] }, 60)),
          ),
          arrive: [on('car', to({ alpha: 0 })), on('dust', to({ alpha: 0 })), par(flare(300), burst(80, 300)), wait(40)],
        },
      },
      halo(90, '#fff2c0', { id: 'dust', x: 58, y: 30, alpha: 0 }),
      halo(190, '#ffe46a', { alpha: 0.7 }),
      sprite(`${theme}/taxi`, { id: 'car', size: [128, 128] }),
      flash(),
      sparks,
    ),
  },
});
