import { container, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { flash } from '../../machine/look/light.ts';
import { columnsOf, type Look } from '../../machine/look/parts.ts';
import { scene } from './special-spin.ts';

export const look: Look = (theme, machine) => ({
  around: {
    isOnTopEdge: true,
    reels: columnsOf(machine, (reel, place) =>
      container(
        place,
        container(
          {
            id: `fossil_reel_${reel}`,
            at: 'top',
            y: -22,
            size: [40, 40],
            alpha: 0,
            states: { on: [to({ alpha: 1 }), to({ scale: [2.4, 1] }, 380, 'spring')], off: to({ alpha: 0 }, 160) },
          },
          halo(110, '#ffb43a', { alpha: 1, blend: 'add' }),
          sprite(`symbols/${theme}-fossil`, { size: [44, 44] }),
        ),
      ),
    ),
  },
  scenes: {
    // Three steps of something very large, each nearer than the last.
    [scene]: container(
      {
        states: {
          show: [
            repeat(2, par(sound('reel-stop-5'), on('beast', to({ y: 60, scale: 0.8 }, 180, 'in'), to({ y: 0, scale: 0.7 }, 220)))),
            par(
              sound('win-3'),
              on('beast', to({ scale: [0.7, 1.2] }, 420, 'spring')),
              on('light', to({ alpha: 1 }, 300)),
              on('title', to({ visible: true }), to({ scale: [0, 1] }, 420, 'spring')),
            ),
            wait(500),
            par(on('beast', to({ x: 900 }, 420, 'in')), on('title', to({ alpha: 0 }, 260)), on('light', to({ alpha: 0 }, 300))),
          ],
          end: [sound('win-2'), on('flash', to({ alpha: [0.8, 0] }, 500))],
        },
      },
      container({ id: 'light', alpha: 0 }, rays(1500, '#ffd87a', { turnMs: 12_000 }), halo(800, '#ff8a3a')),
      sprite(`${theme}/beast`, { id: 'beast', y: -60, size: [420, 420] }),
      text('machine_special_spin', 'shout', { id: 'title', y: 170, size: [820, 130], fontSize: 104, hidden: true }),
      flash('#ffd87a'),
    ),
  },
});
