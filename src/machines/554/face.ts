import { INK } from '../../../assets/draw/colours.ts';
import { halo } from '../../../assets/draw/light.ts';
import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, path, type Stop, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { bell } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];

/** A world of its own: what lies on its ground turns with it. */
const planet =
  (tones: Tones, ground: () => Svg, over: Svg = '') =>
  (): Svg =>
    solid([{ d: oval(128, 128, 104), c: tones, round: true, soft: 12 }]) +
    within(oval(128, 128, 100), ground()) +
    halo(88, 76, 60, '#ffffff', 0.5) +
    over;

const craters = () =>
  [
    [76, 96, 24],
    [150, 66, 15],
    [170, 140, 30],
    [96, 176, 20],
    [134, 118, 11],
  ]
    .map(
      ([x, y, r]) =>
        path(oval(x!, y!, r!), { fill: '#3c6cb8', opacity: 0.55 }) +
        path(oval(x! + 3, y! + 4, r! * 0.8), { fill: '#d0f4ff', opacity: 0.4 }),
    )
    .join('');
const lava = () =>
  each(5, (i) =>
    turn(
      -16,
      128,
      128,
      path(`M0 ${44 + 42 * i}q32 -26 64 0t64 0t64 0t64 0v12q-32 26 -64 0t-64 0t-64 0t-64 0z`, { fill: '#ffd84a', opacity: 0.85 }),
    ),
  );
const bands = () =>
  each(5, (i) => turn(-14, 128, 128, path(oval(128, 42 + 44 * i, 130, 11), { fill: i % 2 ? '#fff4b0' : '#b85a18', opacity: 0.55 })));
const rings = turn(
  -16,
  128,
  128,
  path('M2 138Q128 206 254 138Q246 118 222 116Q240 130 214 142Q128 172 42 142Q16 130 34 116Q10 118 2 138z', {
    fill: '#ffe9a0',
    stroke: INK,
    'stroke-width': 6,
  }),
);

/** As high as its reel: its head below, and a tail of stars behind it. */
const wholeComet = (): Svg => {
  const height = tallHeight(3);
  const tail = (inset: number) =>
    `M${30 + inset} ${height - 130}Q${78 + inset} ${height / 2} 128 ${20 + 4 * inset}Q${178 - inset} ${height / 2} ${226 - inset} ${height - 130}z`;
  return (
    solid([
      { d: tail(0), c: ['#f0b8ff', '#9a4cf0', '#3c1ca8'], soft: 14 },
      { d: tail(34), c: ['#e0ffff', '#58d0ff', '#3c6cf0'], soft: 12 },
    ]) +
    each(7, (i) => path(star(128 + 34 * Math.sin(2.1 * i), 190 + 62 * i, 4, 20 - i, 7), { fill: '#ffffff', opacity: 0.9 })) +
    solid([{ d: oval(128, height - 120, 102), c: ['#fffbd0', '#ffb834', '#e0501c'], round: true, soft: 12 }]) +
    halo(96, height - 166, 56, '#ffffff', 0.7)
  );
};

/** Looks out through the glass. */
const pilot =
  path('M100 60Q102 34 128 34Q154 34 156 60Q156 80 140 98H116Q100 80 100 60z', {
    fill: lin(['#d8ff8a', '#5cc83c']),
    stroke: INK,
    'stroke-width': 5,
  }) +
  [-1, 1].map((side) => turn(side * -24, 128 + side * 13, 62, path(oval(128 + side * 13, 62, 8, 11), { fill: INK }))).join('') +
  [-1, 1].map((side) => path(oval(126 + side * 12, 58, 3), { fill: '#ffffff' })).join('') +
  path('M120 82Q128 88 136 82', { fill: 'none', stroke: INK, 'stroke-width': 4 });

/** Its beam reaches down to the ground, where it fades. */
const saucer = (tones: Tones, beam: string) => (): Svg =>
  path('M92 128L30 236Q128 268 226 236L164 128z', {
    fill: lin([
      [beam, 0, 0.95],
      [beam, 0.5, 0.5],
      [beam, 1, 0.06],
    ]),
  }) +
  solid([{ d: 'M72 92Q74 22 128 22Q182 22 184 92Q128 112 72 92z', c: ['#f0fffa', '#6ae8d8', '#1c7c9c'], round: true }]) +
  pilot +
  path('M84 84Q84 36 124 31Q100 48 98 90z', { fill: '#ffffff', opacity: 0.6 }) +
  solid([{ d: 'M8 112Q10 90 66 82Q128 104 190 82Q246 90 248 112Q240 152 128 154Q16 152 8 112z', c: tones, soft: 10 }]) +
  each(5, (i) => path(oval(44 + 42 * i, 118 + 9 * Math.sin((Math.PI * i) / 4), 9), { fill: '#fffbc0', stroke: INK, 'stroke-width': 4 }));

export default [
  {
    machine: 554,
    name: 'Ringed Wanderer',
    level: 30,
    scenery: 'space',
    light: 'violet nebula',
    colours: { panel: ['#d02c8c', '#500c3c'] },
    frame: 'crystal',
    symbols: ['ringed-planet', 'comet', 'globe-showing-asia-australia', 'crescent-moon', 'satellite'],
    tune: { beatsAMinute: 104, root: 58, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 554 },
    tallSymbols: { 3: { 'whole-comet': wholeComet } },
    pictures: {
      saucer: symbolDrawing(340, saucer(['#e8fcff', '#58b8ff', '#2450c8'], '#a8f4ff')),
      'saucer-2': symbolDrawing(340, saucer(['#fff0a8', '#ffb02c', '#c05008'], '#ffe88a')),
      'saucer-3': symbolDrawing(340, saucer(['#e0ffa8', '#58d040', '#0c7c3c'], '#c8ff9a')),
      'planet-1': symbolDrawing(220, planet(['#e8fcff', '#7ac0f8', '#2c4cb0'], craters)),
      'planet-2': symbolDrawing(220, planet(['#ff9a6a', '#d83a2c', '#5c0c24'], lava)),
      'planet-3': symbolDrawing(220, planet(['#fff0a8', '#f0a83c', '#94440c'], bands, rings)),
    },
    sounds: {
      comet: effect(0.9, -22, (into) => {
        play(into, { wave: 'noise', length: 0.8, band: 5200, cutTo: 700, sharpness: 2, level: 0.6 });
        for (let i = 0; i < 4; i++) bell(into, { at: 0.08 * i, note: 94 - 4 * i, level: 0.3 });
      }),
    },
  },
] satisfies Face[];
