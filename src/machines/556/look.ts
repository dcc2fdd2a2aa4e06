import { container, forever, looks, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { Look } from '../../machine/look/parts.ts';
import { line, mainButton, present } from '../../machine/look/popups.ts';

const turning = { states: { sway: forever(to({ angle: 8 }, 1100, 'linear'), to({ angle: -8 }, 1100, 'linear')) }, state: 'sway' };

export const look: Look = (theme) => ({
  around: { lights: { freeSpins_0: ['#ffb860', '#ff8a10'], freeSpins_1: ['#3a50e0', '#2060ff'] } },
  scenes: {
    // Sun or moon shine on the heaps.
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      looks(
        { id: 'sky', x: -150, y: -30 },
        {
          day: container(
            {},
            rays(330, '#fff08a', { alpha: 0.8 }),
            sprite(`${theme}/sun`, { size: [210, 210], ...turning }),
            text('machine_heaps_day', 'title', { y: 134, size: [270, 38], fontSize: 28 }),
          ),
          night: container(
            {},
            halo(330, '#8ab8ff', { alpha: 0.9 }),
            sprite(`${theme}/moon`, { size: [210, 210], ...turning }),
            text('machine_heaps_night', 'title', { y: 134, size: [270, 38], fontSize: 28 }),
          ),
        },
      ),
      text('', 'shout', { id: 'txt_freeSpins', x: 140, y: -40, size: [240, 180], fontSize: 165 }),
      line('machine_free_spins', { at: 'middle', x: 140, y: 84, size: [270, 48], fontSize: 38 }),
    ),
  },
});
