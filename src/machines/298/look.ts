import {
  apart,
  clip,
  container,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { likeSymbol, type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { visitorScene } from './visitor.ts';

const laugh = [
  repeat(3, to({ scaleY: 0.88, scaleX: 1.1 }, 110), to({ scaleY: 1.1, scaleX: 0.96 }, 130)),
  to({ scaleY: 1, scaleX: 1 }, 160, 'spring'),
];
const nod = [repeat(2, to({ angle: -16, y: -10 }, 170), to({ angle: 14, y: 0 }, 190)), to({ angle: 0 }, 130)];
const rideAway = [to({ x: -12 }, 140), to({ x: 190, y: -30 }, 320, 'in'), to({ x: -190, y: -30 }), to({ x: 0, y: 0 }, 380, 'spring')];
const unwrap = [to({ scaleY: 0.74, y: 18 }, 160), to({ scaleY: 1.16, y: -26 }, 200), to({ scaleY: 1, y: 0 }, 320, 'spring')];
const sip = [to({ angle: -34, y: -12 }, 260), wait(260), to({ angle: 0, y: 0 }, 260, 'spring')];

/** What each of them does when it wins: those with "anim1" have come for the party, the others are its props. */
const doings: Readonly<Record<number, States>> = {
  1: { anim1: nod },
  2: { anim1: laugh, anim0: nod },
  3: { anim1: nod },
  4: { anim0: rideAway },
  5: { anim0: unwrap },
  6: { anim0: sip },
};

const figure = (icon: number, picture: string): SourceNode =>
  container(
    { id: `icon_${icon}`, states: Object.fromEntries(Object.entries(doings[icon]!).map(([name, steps]) => [name, on('figure', steps)])) },
    clip({ size: full }, container(likeSymbol, sprite(`symbols/${picture}`, { id: 'figure' }))),
  );

/** Soot and snow fall, then he lands and shakes with laughter. */
const visitor = container(
  {
    states: {
      show: [
        par(to({ alpha: [0, 1] }, 160), on('santa', to({ y: [-560, 0], scaleY: [1.3, 1] }, 460, 'in'))),
        sound('reel-stop-1'),
        par(
          flare(700),
          on('santa', to({ scaleY: 0.8 }, 90), to({ scaleY: 1 }, 260, 'spring')),
          on('gifts', to({ scale: [0.2, 1], alpha: [0, 1] }, 420, 'spring')),
        ),
        par(
          on('santa', repeat(3, to({ scaleY: 0.93 }, 110), to({ scaleY: 1.04 }, 120))),
          apart(150, ...[0, 1, 2].map((i) => on(`ho_${i}`, to({ alpha: [0, 1], scale: [0.4, 1] }, 260, 'spring')))),
        ),
        wait(500),
        to({ alpha: 0 }, 260),
      ],
    },
  },
  sprite('fx/halo', { size: ['170%', '170%'], tint: '#101c50', alpha: 0.95 }),
  rays(900, '#fff0b0', { alpha: 0.5 }),
  flash('#ffffff'),
  container(
    { size: [782, 414], fit: 1 },
    container(
      { id: 'gifts' },
      [-250, -170, 170, 250].map((x, i) =>
        sprite(`298/gift-${i % 2}`, { x, y: 110 - (i % 3 ? 40 : 0), size: [120, 120], angle: i * 8 - 12 }),
      ),
    ),
    container({ id: 'santa', pivot: 'bottom' }, halo(380, '#ffb0a0'), sprite('298/santa', { size: [290, 290], y: 26 })),
    [0, 1, 2].map((i) =>
      text('machine_ho', 'shout', {
        id: `ho_${i}`,
        x: (i - 1) * 180,
        y: -150 + (i % 2) * -24,
        angle: (i - 1) * 10,
        size: [170, 90],
        fontSize: 76,
        alpha: 0,
      }),
    ),
  ),
);

export const look: Look = (_, machine) => ({
  scenes: {
    [coreScenes.icons]: container(
      {},
      Object.keys(doings).map((icon) => figure(Number(icon), pictureOfIcon(machine, Number(icon)))),
    ),
    [visitorScene]: visitor,
  },
});
