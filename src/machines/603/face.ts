import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];
const ivory: Tones = ['#ffffff', '#f4e4c4', '#b08c5c'];
const gold: Tones = ['#fff8b0', '#ffc02c', '#a85404'];
const plum: Tones = ['#e890ff', '#9a34c8', '#380c60'];
const green: Tones = ['#a8f08a', '#34a848', '#0c481c'];

/** A corner towards the player. */
const die = (): Svg =>
  solid([
    { d: 'M128 20L226 70L128 120L30 70z', c: ['#ffffff', '#fff4dc', '#e8cc9c'], soft: 6 },
    { d: 'M30 70L128 120V236L30 178z', c: ivory, soft: 8, seam: 5 },
    { d: 'M226 70L128 120V236L226 178z', c: ['#fff0d0', '#dcb884', '#8a6434'], soft: 8, seam: 5 },
  ]) +
  [
    [128, 70, 15, 9],
    [60, 116, 9, 14],
    [96, 186, 9, 14],
    [196, 116, 9, 14],
    [178, 156, 9, 14],
    [160, 194, 9, 14],
  ]
    .map(([x, y, rx, ry]) => path(oval(x!, y!, rx!, ry!), { fill: '#a01c4c' }))
    .join('');

/** Two points with bells, and a band. */
const cap = (): Svg =>
  solid([
    { d: 'M118 150Q96 60 34 74Q2 88 14 142Q40 104 62 118Q60 160 72 186H128z', c: plum, soft: 9 },
    { d: 'M122 150Q144 60 206 74Q238 88 226 142Q200 104 178 118Q180 160 168 186H112z', c: green, soft: 9, seam: 6 },
    { d: 'M88 176Q70 70 120 22Q170 70 152 176z', c: gold, soft: 9, seam: 6 },
    { d: box(54, 172, 132, 34, 14), c: plum, soft: 7, seam: 6 },
    ...[
      [16, 150],
      [224, 150],
      [120, 20],
    ].map(([x, y]) => ({ d: oval(x!, y!, 17), c: gold, round: true as const, seam: 6 })),
  ]) + each(4, (i) => path(oval(74 + 31 * i, 189, 7), { fill: '#ffe46a' }));

export default [
  {
    machine: 603,
    name: 'Jingling Cap',
    level: 8,
    scenery: 'castle',
    light: 'plum twilight',
    colours: { panel: ['#e0a010', '#6c3808'] },
    frame: 'lacquer',
    symbols: ['joker', 'drum', 'own:bell', 'flute', 'poultry-leg'],
    tune: { beatsAMinute: 136, root: 64, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 603 },
    moreSymbols: { die },
    pictures: { cap: drawing(240, 216, cap, { over: 12 }) },
    sounds: {
      'jingle-high': effect(0.6, -23, (into) => run(into, [96, 100, 98], 0.07, bell, { level: 0.6 })),
      'jingle-low': effect(0.6, -23, (into) => run(into, [91, 88, 93], 0.08, bell, { level: 0.6 })),
      'jingle-twice': effect(0.9, -23, (into) => run(into, [93, 98, 93, 100, 98], 0.09, bell, { level: 0.6 })),
    },
  },
] satisfies Face[];
