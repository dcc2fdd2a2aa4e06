import { container, forever, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { Look } from '../../machine/look/parts.ts';
import { jukeboxNode } from './jukebox.ts';

const notes = [-44, 0, 44];

export const look: Look = (theme) => ({
  around: {
    right: container(
      {
        id: jukeboxNode,
        size: [168, 250],
        narrow: { size: [110, 190] },
        upright: { size: [120, 106] },
        states: {
          default: [
            on('glow', to({ alpha: 0 }, 300)),
            on('box', to({ scale: 1, angle: 0 }, 200)),
            notes.map((_, i) => on(`note_${i}`, to({ alpha: 0 }, 200))),
          ],
          playing: par(
            on('glow', forever(to({ alpha: 1 }, 320), to({ alpha: 0.4 }, 320))),
            on('box', forever(to({ scaleY: 1.04, scaleX: 0.98 }, 220), to({ scaleY: 0.98, scaleX: 1.02 }, 220))),
            ...notes.map((x, i) =>
              on(
                `note_${i}`,
                forever(
                  to({ alpha: 0, x, y: -60 }, 260 * (i + 1)),
                  to({ alpha: 1 }),
                  par(to({ y: -150, x: x * 1.4 }, 1100, 'out'), to({ alpha: 0 }, 1100, 'in')),
                ),
              ),
            ),
          ),
          hop: [sound('win-1', 0.4), on('hopping', repeat(2, to({ y: -16 }, 110), to({ y: 0 }, 110, 'in')))],
        },
      },
      container(
        { id: 'hopping', narrow: { scale: 0.72 }, upright: { scale: 0.44 } },
        container({ id: 'glow', alpha: 0 }, rays(400, '#7af0e0', { alpha: 0.5 }), halo(330, '#ff5a9a', { alpha: 0.9, blend: 'add' })),
        sprite(`${theme}/jukebox`, { id: 'box', size: [168, 236], pivot: 'bottom' }),
        notes.map((x, i) => sprite(`${theme}/note`, { id: `note_${i}`, x, y: -60, size: [44, 44], alpha: 0 })),
      ),
    ),
  },
});
