import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { bearScene } from './berries.ts';

const juice = '#a8b8ff';

/** What grows round the reels there. */
const place = (id: string, light: string, thing: string, ways: readonly (readonly [number, number, number])[]): SourceNode =>
  container(
    {
      id,
      hidden: true,
      states: {
        static: to({ visible: true, alpha: 1 }),
        show: [to({ visible: true }), to({ alpha: [0, 1] }, 600)],
        hide: [to({ alpha: 0 }, 500), to({ visible: false })],
      },
    },
    halo(1100, light, { alpha: 0.5, blend: 'add' }),
    ways.map(([x, y, size], i) =>
      sprite(thing, {
        x,
        y,
        size: [size, size],
        upright: { x: x * 0.5, y: y * 1.9 },
        states: { sway: [wait(i * 230), forever(to({ angle: 6 }, 900, 'linear'), to({ angle: -6 }, 900, 'linear'))] },
        state: 'sway',
      }),
    ),
  );

const corners = [[-560, -150, 210], [560, -170, 230], [-580, 190, 260], [580, 180, 240]] as const; // prettier-ignore

export const look: Look = (theme) => ({
  around: {
    lights: { freeSpins_0: ['#58c868', '#40b820'], freeSpins_1: ['#7868f0', '#9a48ff'] },
    inside: {
      background: [
        place('fullscreen_bushes', '#c8ff9a', `${theme}/bush`, corners),
        place('fullscreen_hills', '#ffd8a0', `${theme}/hill`, corners),
      ],
    },
  },
  scenes: {
    [bearScene]: container(
      {
        states: {
          show: [
            sound(`${theme}/growl`),
            par(on('bear', to({ y: [360, -120] }, 320, 'spring')), on('shade', to({ alpha: [0, 0.5] }, 200))),
            par(
              sound('scatter-2'),
              on('bear', repeat(3, to({ angle: -9 }, 80, 'linear'), to({ angle: 9 }, 90, 'linear')), to({ angle: 0 }, 60)),
              on('bush', repeat(3, to({ x: -14 }, 80, 'linear'), to({ x: 14 }, 90, 'linear')), to({ x: 0 }, 60)),
            ),
            par(on('bear', to({ y: 420 }, 240, 'in')), on('bush', to({ y: 420 }, 240, 'in')), on('shade', to({ alpha: 0 }, 240))),
          ],
        },
      },
      halo(1300, '#081830', { id: 'shade', alpha: 0 }),
      sprite(`${theme}/bear`, { id: 'bear', at: 'bottom', size: [360, 360] }),
      container(
        { id: 'bush', at: 'bottom', size: [520, 260] },
        [-150, 0, 150].map((x) => sprite(`${theme}/bush`, { x, y: 60, size: [280, 280] })),
      ),
    ),
    'slot/popups/RoamingWild/scene.object': container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.4, 1], alpha: [0, 1] }, 320, 'spring'), flare(600), burst(130))],
          move: par(sound('reel-stop-3'), on('ring', repeat(4, to({ angle: 90 }, 200, 'linear')))),
        },
      },
      glowingFrame(juice, { margin: -1 }),
      container(
        { id: 'ring', size: full },
        [0, 1, 2, 3].map((i) =>
          sprite('fx/glint', {
            x: 62 * Math.cos((i * Math.PI) / 2),
            y: 56 * Math.sin((i * Math.PI) / 2),
            size: [40, 40],
            tint: juice,
            blend: 'add',
          }),
        ),
      ),
      flash(juice),
      sparks,
    ),
  },
});
