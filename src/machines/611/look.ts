import { container, full, looks, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { beforeTries } from '../../machine/kit/coin-grab.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { indicator } from './respin-indicator.ts';
import { welcome } from './welcome-popup.ts';

const fruits = [1, 2, 3, 4, 5];

export const look: Look = (theme) => ({
  around: {
    inside: {
      tally: [
        looks(
          { id: indicator, size: full },
          {
            spins: beforeTries('machine_cream_spins'),
            spin: beforeTries('machine_cream_spin'),
            completed: beforeTries('machine_cream_done'),
          },
        ),
        container(
          { id: 'indicator', at: 'left', x: 132, size: [60, 60], states: { update: [sound('win-1'), par(flare(500), burst(110))] } },
          flash('#ffb0c8'),
          sparks,
        ),
      ],
    },
  },
  scenes: {
    // Berries fall into a cake, one after the other.
    [welcome]: container(
      {},
      container(
        {
          id: 'popup_welcome',
          states: {
            show: [
              par(
                to({ alpha: [0, 1] }, 160),
                on('cake', to({ scale: [0.4, 1] }, 420, 'spring')),
                ...fruits.map((i) =>
                  on(
                    `fruit_${i}`,
                    to({ alpha: 0 }),
                    wait(220 + 110 * i),
                    par(to({ alpha: 1 }, 60), to({ y: [-380, -96 - 14 * (i % 2)] }, 300, 'in')),
                    sound('coin', 0.5),
                  ),
                ),
                on('words', to({ scale: 0 }), wait(500), to({ scale: 1 }, 420, 'spring')),
              ),
              wait(700),
              to({ alpha: 0 }, 240, 'in'),
            ],
          },
        },
        rays(1100, '#ffe0ea', { alpha: 0.7 }),
        halo(620, '#ffffff', { alpha: 0.7 }),
        sprite(`${theme}/cake`, { id: 'cake', y: 20, size: [330, 330] }),
        fruits.map((i) => sprite(`symbols/${theme}-${i}`, { id: `fruit_${i}`, x: (i - 3) * 74, y: -96, scale: 0.72 })),
        text('machine_cream_welcome', 'shout', { id: 'words', y: 216, size: [680, 110], fontSize: 78 }),
      ),
    ),
  },
});
