import { container, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';

const pink = '#ff9ad0';

export const look: Look = (theme) => ({
  scenes: {
    'slot/popups/StickyWild/scene.object': container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.4, 1], alpha: [0, 1] }, 320, 'spring'), flare(500), burst(120))],
          move: [],
        },
      },
      glowingFrame(pink, { margin: -1 }),
      sprite('ui/lock', { at: 'top right', x: -4, y: 4, size: [34, 34] }),
      flash(pink),
      sparks,
    ),
    'slot/popups/winMultiplier/scene.object': container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(
              on('sun', to({ y: [260, 0], scale: [0.7, 1] }, 520, 'spring')),
              [wait(260), on('value', to({ scale: [0, 1] }, 320, 'spring'))],
              on('birds', repeat(2, to({ y: -12 }, 160), to({ y: 0 }, 180))),
            ),
            wait(420),
            on('light', to({ alpha: 0 }, 160)),
          ],
        },
      },
      container(
        { id: 'light' },
        halo(760, '#5a1050', { alpha: 0.7 }),
        rays(640, '#ffc8a0', { turnMs: 12_000 }),
        container({ id: 'sun' }, sprite(`${theme}/sun`, { size: [330, 330] })),
        container(
          { id: 'birds', size: full },
          [-1, 1].map((side) => sprite(`symbols/${theme}-1`, { x: side * 230, y: 40, size: [190, 190] })),
        ),
      ),
      text('', 'shout', { id: 'value', size: [300, 180], fontSize: 170 }),
    ),
  },
});
