import { container, fill, forever, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { closedItem, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { twigs } from './machine.ts';

export const look: Look = (theme) => ({
  scenes: {
    'slot/bonus/treetop.object': pickScene(
      'machine_treetop',
      worldStage(theme, '#6a9a78', '#c8ff9a'),
      sprite(`${theme}/bough`, { y: -104, narrow: { scale: 0.8 }, upright: { y: -236, scale: 0.62 } }),
      [24, 400].map((y) => sprite(`${theme}/bough`, { gone: true, upright: { gone: false, y, scale: 0.62 } })),
      container(
        { x: -345, y: -166, narrow: { x: -276, y: -156, scale: 0.8 }, upright: { x: -20, y: 322, scale: 1.35 } }, // there is room on the lowest bough
        sprite(`${theme}/koala`, {
          size: [130, 130],
          states: { nap: forever(to({ angle: -12 }, 1400), to({ angle: -6 }, 1400)) },
          state: 'nap',
        }),
        sprite(`${theme}/snore`, { x: 74, y: -44, size: [54, 54] }),
      ),
      twigs.map((_, item) => closedItem(item, `${theme}/twig`, placeOf(item, twigs.length))),
    ),
    // The koala sleeps on while the moon rises, and then it is wide awake.
    'slot/popups/precog/scene.object': container(
      {
        states: {
          show: [
            sound('anticipation'),
            par(
              to({ alpha: [0, 1] }, 260),
              on('moon', to({ y: [300, 0], alpha: [0, 1] }, 900)),
              on('koala', to({ angle: -14, scale: 1 }), to({ angle: -8 }, 450), to({ angle: -14 }, 450)),
              on('snore', to({ y: [0, -90], alpha: [1, 0] }, 900, 'linear')),
            ),
            sound('win-3'),
            par(
              on('koala', to({ angle: 0, scale: [1, 1.45] }, 420, 'spring')),
              on('words', to({ scale: [0.2, 1], alpha: [0, 1] }, 420, 'spring')),
              flare(700),
              burst(340, 700),
            ),
            wait(350),
            to({ alpha: 0 }, 260, 'in'),
          ],
        },
      },
      fill('#0c1838', { alpha: 0.74 }),
      glowingFrame('#c8d8ff', { margin: -8 }),
      container({ id: 'moon', y: -40 }, rays(820, '#d8e4ff', { turnMs: 9000, alpha: 0.6 }), halo(460, '#f4f8ff', { alpha: 0.9 })),
      sprite(`${theme}/koala`, { id: 'koala', y: -30, size: [230, 230] }),
      sprite(`${theme}/snore`, {
        id: 'snore',
        x: 130,
        y: -60,
        size: [90, 90],
        states: { sway: forever(to({ angle: 10 }, 400), to({ angle: -10 }, 400)) },
        state: 'sway',
      }),
      text('machine_koala_wakes', 'shout', { id: 'words', y: 168, size: [620, 96], fontSize: 78, alpha: 0 }),
      flash('#ffffff'),
      sparks,
    ),
  },
});
