import { clip, container, forever, full, on, par, repeat, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { wildCoversPath } from './orchard.ts';

const ripe = '#ffb08a';
const apples = [[-30, -118], [26, -150], [42, -84], [-46, -56], [2, -92], [-36, 4], [36, -10]] as const; // prettier-ignore

export const look: Look = (theme) => ({
  scenes: {
    [wildCoversPath]: container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [
            sound('scatter-3'),
            par(on('tree', to({ scaleY: [0, 1], alpha: [0, 1] }, 420, 'spring')), flare(600), burst(190)),
            par(...apples.map((_, i) => on(`apple_${i}`, wait(i * 70), to({ scale: [0, 1] }, 240, 'spring')))),
          ],
        },
      },
      clip(
        { size: full },
        sprite('ui/panel-gold', { size: full }),
        halo(420, '#fff6c0', { alpha: 0.7 }),
        container(
          { id: 'tree', at: 'bottom', size: [150, 414], fit: 1, pivot: 'bottom' },
          sprite(`${theme}/tree`, { at: 'bottom', size: [170, 410] }),
          apples.map(([x, y], i) =>
            container(
              { id: `apple_${i}`, x, y },
              sprite(`${theme}/apple`, {
                size: [52, 52],
                states: {
                  sway: [
                    wait(i * 160),
                    forever(repeat(2, to({ angle: 10 }, 200), to({ angle: -10 }, 220)), to({ angle: 0 }, 140), wait(900)),
                  ],
                },
                state: 'sway',
              }),
            ),
          ),
          sprite(`symbols/${theme}-basket`, { at: 'bottom', y: -6, size: [140, 140] }),
        ),
      ),
      glowingFrame(ripe),
      flash(ripe),
      sparks,
    ),
  },
});
