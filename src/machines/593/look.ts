import { apart, container, on, par, repeat, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { type Look, likeSymbol } from '../../machine/look/parts.ts';
import { dustScene } from './herd.ts';

const runners = [0, 1, 2, 3];

export const look: Look = (theme) => ({
  around: {
    // Bison thunder along the lower edge of the reels.
    reels: container(
      {
        id: 'herd',
        at: 'bottom',
        y: -6,
        size: [10, 10],
        states: {
          run: [
            sound(`${theme}/stampede`),
            apart(
              150,
              ...runners.map((i) =>
                on(
                  `bison_${i}`,
                  to({ alpha: 1 }),
                  par(to({ x: [640, -640] }, 1150, 'linear'), repeat(5, to({ y: -16 - 4 * (i % 2) }, 115), to({ y: 0 }, 115, 'in'))),
                  to({ alpha: 0 }),
                ),
              ),
            ),
          ],
        },
      },
      runners.map((i) =>
        container(
          { id: `bison_${i}`, alpha: 0, x: 0, y: -10 * (i % 2), scale: 1 - 0.12 * (i % 2) },
          sprite(`${theme}/cloud`, { x: 84, y: 20, alpha: 0.8 }),
          sprite(`${theme}/bison`, { size: [150, 150] }),
        ),
      ),
    ),
  },
  scenes: {
    [dustScene]: container(
      {
        ...likeSymbol,
        states: {
          closed: on('cloud', to({ alpha: 1, scale: 1 })),
          open: [
            sound('scatter-1', 0.5),
            par(on('cloud', par(to({ scale: 1.7, angle: 24 }, 520), to({ alpha: 0 }, 520, 'in'))), flare(600)),
            wait(60),
          ],
        },
      },
      flash('#ffe0b0'),
      container({ id: 'cloud' }, halo(190, '#d8b890', { alpha: 0.7 }), sprite(`symbols/${theme}-dust`)),
    ),
  },
});
