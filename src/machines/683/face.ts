import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { label } from '../../../assets/draw/letters.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, round2 as n, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawEach, drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, reed } from '../../../assets/sounds/instruments.ts';
import { music } from '../../../assets/sounds/music.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** A cabin with a striped roof, and room for a word on its side. */
const gondola = ([light, full, dark]: Tones): Svg =>
  line('M128 4V44', INK, 22) +
  line('M128 6V44', '#ffe08a', 10) +
  solid([
    { d: box(46, 92, 164, 40), c: ['#fff8d8', '#ffe48a', '#e0a83c'] },
    { d: 'M18 118H238L220 222Q216 246 190 246H66Q40 246 36 222z', c: [light, full, dark], seam: 6, soft: 9 },
    {
      d: 'M16 100Q26 40 128 36Q230 40 240 100Q212 118 184 100Q156 118 128 100Q100 118 72 100Q44 118 16 100z',
      c: ['#ffffff', light, full],
      seam: 6,
      soft: 7,
    },
  ]);

const paints = {
  coins: ['#9ad8ff', '#2478e0', '#0c2c88'],
  power: ['#fff2a0', '#ffb01c', '#a85404'],
  spins: ['#ffb0dc', '#f03c94', '#84084c'],
  mini: ['#c0ff9a', '#38b840', '#0c5c24'],
  minor: ['#a8f4ff', '#18a8c8', '#084c6c'],
  major: ['#e4b0ff', '#943ce0', '#3c0c80'],
  grand: ['#ffb09a', '#f0342c', '#7c0818'],
} as const satisfies Record<string, Tones>;

/** Two rings of steel with a lamp at the end of each spoke. */
const wheel = (): Svg => {
  const [middle, outer] = [220, 176];
  const spokes = ring(middle, middle, 12, outer, 0).map(([x, y]) => `M${middle} ${middle}L${n(x)} ${n(y)}`);
  const rims = [oval(middle, middle, outer), oval(middle, middle, outer - 34)];
  const lamps = ring(middle, middle, 36, outer, 5).map(([x, y], i) =>
    path(oval(x, y, 7), { fill: i % 3 ? '#fff6b8' : '#ff6ac8', stroke: INK, 'stroke-width': 3 }),
  );
  return [
    ...spokes.map((d) => line(d, INK, 15)),
    ...rims.map((d) => line(d, INK, 20)),
    ...spokes.map((d) => line(d, '#b89aff', 7)),
    ...rims.map((d) => line(d, '#d8c4ff', 11)),
    ...rims.map((d) => line(d, '#ffffff', 3, { opacity: 0.7 })),
    ...lamps,
  ].join('');
};

/** The two legs on which it stands. */
const legs = (): Svg => {
  const d = 'M200 20L70 400M200 20L330 400M118 260H282M94 332H306';
  return line(d, INK, 30) + line(d, '#6a4cc8', 18) + line(d, '#a88cf4', 6, { opacity: 0.8 });
};

const ticket =
  ([light, full, dark]: Tones, shines = false) =>
  (): Svg =>
    turn(
      -14,
      128,
      128,
      solid([
        { d: 'M18 70H238V106A22 22 0 0 0 238 150V186H18V150A22 22 0 0 0 18 106z', c: [light, full, dark], soft: 8 },
        { d: box(64, 84, 128, 88, 10), c: ['#fffdf0', '#fff0c0', '#f0c870'], seam: 4 },
      ]) +
        label('★', 128, 130, 74) +
        each(4, (i) => path(oval(44, 92 + i * 24, 5), { fill: dark }) + path(oval(212, 92 + i * 24, 5), { fill: dark })),
    ) + (shines ? glint(200, 66, 34) : '');

export default [
  {
    machine: 683,
    name: 'Gondola Go Round',
    level: 84,
    scenery: 'fair',
    light: 'violet night',
    frame: 'bulbs',
    symbols: ['ferris-wheel', 'roller-coaster', 'popcorn', 'balloon', 'soft-ice-cream'],
    tune: { beatsAMinute: 122, root: 65, scale: 'major', lead: 'reed', beat: 'soft', seed: 683 },
    moreSymbols: { ticket: ticket(['#ffb0c8', '#f0406c', '#84103c']), 'golden-ticket': ticket(['#fff6b0', '#ffc02c', '#b06404'], true) },
    pictures: {
      ...drawEach(paints, 'gondola-', (tones) => symbolDrawing(104, () => gondola(tones))),
      wheel: drawing(440, 440, wheel, { over: 12 }),
      legs: drawing(400, 410, legs, { over: 16 }),
    },
    sounds: {
      // A barrel organ, as slow as the wheel.
      'organ-loop': music({ beatsAMinute: 108, root: 60, band: 'fair', seed: 12 }),
      'bell-stop': effect(1.4, -18, (into) => {
        for (const [i, note] of [79, 84, 91].entries()) bell(into, { at: 0.1 * i, note, length: 1, level: 0.6 });
        reed(into, { note: 55, length: 0.3, fall: 5, cut: 900 });
      }),
    },
  },
] satisfies Face[];
