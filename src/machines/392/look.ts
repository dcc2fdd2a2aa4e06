import { clip, container, forever, full, looks, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { line, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import { hopping, sitting } from './machine.ts';

export const look: Look = (theme) => ({
  scenes: {
    /** Grass grows round a rabbit that stays. */
    'slot/popups/StickyWild/scene.object': container(
      {
        states: {
          static: on('grass', to({ y: 0 })),
          show: [sound('scatter-2'), par(on('grass', to({ y: [70, 0] }, 420, 'spring')), flare(500), burst(120))],
          move: on('flash', to({ alpha: 0.4 }, 200)),
        },
      },
      glowingFrame('#b8ff7a', { margin: -1 }),
      clip({ size: full }, sprite(`${theme}/grass`, { id: 'grass', at: 'bottom', size: ['104%', 56] })),
      flash('#b8ff7a'),
      sparks,
    ),
    /** Dust flies where one sets off and where it lands. */
    'slot/popups/RoamingWild/scene.object': container(
      {
        states: {
          static: on('ears', to({ alpha: 0 })),
          show: [sound('scatter-3'), par(to({ scaleY: [1.4, 1] }, 360, 'spring'), flare(500), burst(130))],
          move: [
            on('ears', to({ alpha: 1 })),
            par(repeat(3, on('ears', to({ y: -64 }, 270), to({ y: 0 }, 270, 'in'))), burst(110)),
            burst(90),
          ],
        },
      },
      glowingFrame('#ffe07a', { margin: -1 }),
      flash('#ffe07a'),
      sprite(`${theme}/hopper`, { id: 'ears', size: [128, 128], alpha: 0 }),
      sparks,
    ),
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      spinsOnLeft({ y: 70 }),
      rays(400, '#fff6a0', { x: 144, y: -20 }),
      looks(
        { id: 'rabbits' },
        {
          [`win${sitting}`]: container(
            {},
            container(
              { x: 144, y: -16 },
              halo(250, '#ffffff'),
              sprite(`${theme}/face`, { size: [190, 190] }),
              sprite(`${theme}/grass`, { y: 90, size: [240, 80] }),
            ),
            line('machine_rabbits_sit', { at: 'bottom', y: -42, fontSize: 32 }),
          ),
          [`win${hopping}`]: container(
            {},
            container(
              { x: 144, y: 20 },
              container(
                { states: { hop: forever(to({ y: -70 }, 330), to({ y: 0 }, 300, 'in')) }, state: 'hop' },
                halo(230, '#ffffff'),
                sprite(`${theme}/hopper`, { size: [180, 180] }),
              ),
            ),
            line('machine_rabbits_hop', { at: 'bottom', y: -42, fontSize: 32 }),
          ),
        },
      ),
    ),
  },
});
