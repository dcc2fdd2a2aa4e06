/** A box that opens: a chest, a gift or a crate. It shakes, the lid goes, light breaks out, and what is in it rises. */

import {
  type Child,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  particles,
  reset,
  sound,
  type SourceNode,
  sprite,
  type Step,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import type { boxes } from './boxes.art.ts';
import { halo, rays } from './parts.ts';

export type BoxLook = keyof typeof boxes;

const wiggle = (degrees: number, ms: number): Step => [
  to({ angle: -degrees }, ms / 4, 'linear'),
  to({ angle: degrees }, ms / 2, 'linear'),
  to({ angle: 0 }, ms / 4, 'linear'),
];

/** Lids on hinges turn back, and stand behind the box from then on. Others fly off. */
function lidGoes(isHinged: boolean, size: number): Step {
  if (isHinged)
    return par(
      on('boxLid', to({ scaleY: 0 }, 120, 'in'), to({ alpha: 0 })),
      on('boxInside', wait(80), to({ alpha: 1 }), to({ scaleY: [0.55, 1] }, 320, 'spring')),
    );
  const flight = par(to({ y: -size * 0.8 }, 520), to({ x: size * 0.7, angle: 150 }, 620, 'linear'), [wait(360), to({ alpha: 0 }, 240)]);
  return par(on('boxLid', flight), on('boxInside', to({ alpha: 1 })));
}

/** Gold that is thrown out once. */
const sparks = (size: number): SourceNode =>
  particles(
    { id: 'boxSparks', y: -size * 0.05, hidden: true },
    {
      pictures: ['fx/glint'],
      initialParticleCount: 26,
      positionVariance: { x: size * 0.5, y: size * 0.1 },
      angle: -90,
      angleVariance: 70,
      speed: size * 2,
      speedVariance: size * 1.4,
      gravity: { x: 0, y: size * 2.4 },
      lifeTime: 1100,
      lifeTimeVariance: 500,
      keys: [
        { at: 0, size: 0.5, sizeVariance: 0.3, color: '#fff6c0' },
        { at: 1, size: 0.1, color: '#ffb02000' },
      ],
    },
  );

export interface BoxPlace extends Look {
  /** Of the light that comes out of it. */
  readonly glow?: string;
  /** Where its pictures lie, for a box of a feature's own: `Lanterns/box-inside`, `box-front` and `box-lid` for `art: 'Lanterns/box'`. */
  readonly art?: string;
  /** The package with the `boxSounds`, if its own art is in another one than `boxes`. */
  readonly sounds?: string;
}

/**
 * A square box in the state `closed`, `waits` (it stirs now and then), `opens` or `opened`. What it is given, or code puts into
 * the holder `boxContent`, rises out of it and stays above it:
 *
 *   openingBox('chest', 260, {}, sprite('ui/coins-4', { size: full, stretch: 'fit' }))
 *   await host.animate(play(view.box, 'opens')); // box: states('box', ...boxStates)
 */
export function openingBox(
  look: BoxLook,
  size: number,
  { glow = '#ffe46a', art = `boxes/${look}`, sounds = 'boxes', ...place }: BoxPlace = {},
  ...content: Child[]
): SourceNode {
  const isHinged = look.endsWith('chest');
  const shut: Step = [
    on('boxLight', to({ scale: 0, alpha: 0 })),
    visible('boxContent', false),
    on('boxInside', to({ alpha: isHinged ? 0 : 1, scaleY: 1 })),
    on('boxLid', to({ alpha: 1, x: 0, y: 0, angle: 0, scaleY: 1 })),
    visible('boxSparks', false),
  ];
  const body = (...steps: Step[]) => on('boxBody', ...steps);
  return container(
    {
      id: 'box',
      size: [size, size],
      state: 'closed',
      states: {
        closed: [shut, body(to({ angle: 0, scaleX: 1, scaleY: 1 }))],
        waits: [shut, body(to({ scaleX: 1, scaleY: 1 }), forever(wiggle(3, 240), wiggle(2, 200), wait(1700)))],
        opens: [
          shut,
          sound(`${sounds}/shake`),
          body(wiggle(2, 200), wiggle(4, 180), wiggle(6, 160), to({ scaleX: 1.08, scaleY: 0.86 }, 120, 'in')),
          sound(`${sounds}/open`),
          par(
            body(to({ scaleX: 1, scaleY: 1 }, 420, 'spring')),
            lidGoes(isHinged, size),
            on('boxLight', par(to({ scale: [0.2, 1] }, 420), to({ alpha: 1 }, 160))),
            on('boxSparks', to({ visible: true }), reset),
            on(
              'boxContent',
              wait(80),
              to({ visible: true }),
              par(to({ scale: [0.2, 1] }, 480, 'spring'), to({ y: [size * 0.42, 0] }, 480)),
            ),
          ),
        ],
        opened: [
          on('boxLight', to({ scale: 1, alpha: 1 })),
          on('boxContent', to({ visible: true, scale: 1, y: 0 })),
          on('boxInside', to({ alpha: 1, scaleY: 1 })),
          on('boxLid', to({ alpha: 0 })),
          body(to({ angle: 0, scaleX: 1, scaleY: 1 })),
        ],
      },
      ...place,
    },
    container({ id: 'boxLight', y: -size * 0.16 }, rays(size * 1.9, glow), halo(size * 1.9, glow, { alpha: 1 })),
    container(
      { id: 'boxBody', size: full, pivot: 'bottom' },
      sprite(`${art}-inside`, { id: 'boxInside', size: full, pivot: 'bottom' }),
      holder('boxContent', { size: [size * 0.8, size * 0.62], y: -size * 0.36 }, content),
      sprite(`${art}-front`, { size: full }),
      sprite(`${art}-lid`, { id: 'boxLid', size: full }),
    ),
    sparks(size),
  );
}
export const boxStates = ['closed', 'waits', 'opens', 'opened'] as const;
