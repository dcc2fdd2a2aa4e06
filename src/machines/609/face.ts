import { GOLD, label } from '../../../assets/draw/letters.ts';
import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** One colour for each letter of the game. */
const tones = [
  ['#ff9a8a', '#e8283c', '#7a0820'],
  ['#ffe68a', '#f0a018', '#8a4a04'],
  ['#b0f49a', '#2cac3c', '#0a5420'],
  ['#9adcff', '#1c86e8', '#0a3484'],
  ['#f0b0ff', '#a83ce0', '#4c0c80'],
] as const;

const ball =
  ([light, middle, dark]: (typeof tones)[number]) =>
  (): Svg =>
    solid([
      { d: oval(128, 128, 108), c: [light, middle, dark], round: true, soft: 8, gloss: [oval(94, 52, 34, 14)] },
      { d: oval(128, 132, 68), c: ['#ffffff', '#f4f0ff', '#b8b0d0'], round: true, seam: 6 },
    ]);

const freeSpace = (): Svg =>
  solid([
    { d: oval(128, 128, 114), c: ['#ffe07a', '#e08a10', '#7a3804'], round: true, soft: 8 },
    { d: star(128, 132, 5, 88, 44), c: ['#ffffff', '#fff2a0', '#ffc030'], seam: 7 },
  ]);

const wildFor =
  (by: number, [light, middle, dark]: (typeof tones)[number]) =>
  (): Svg =>
    solid([
      { d: star(128, 122, 14, 118, 98), c: [light, middle, dark], round: true, soft: 8 },
      { d: oval(128, 122, 78), c: ['#fff8b8', '#ffc82c', '#e07a08'], round: true, seam: 6 },
    ]) +
    label(`×${by}`, 128, 140, 124, { fill: GOLD }) +
    label('WILD', 128, 226, 66);

const moreSymbols = {
  'wild-2': wildFor(2, tones[3]),
  'wild-3': wildFor(3, tones[0]),
  ...Object.fromEntries(tones.map((each, column) => [`ball-${column}`, ball(each)])),
  'free-space': freeSpace,
};

export default [
  {
    machine: 609,
    name: 'Bingo Marquee',
    level: 1,
    scenery: 'fair',
    light: 'blue noon',
    frame: 'bulbs',
    symbols: ['circus-tent', 'elephant', 'seal', 'balloon', 'own:top-hat'],
    tune: { beatsAMinute: 107, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 609 },
    moreSymbols,
  },
  {
    machine: 632,
    name: 'Twilight Bingo Booth',
    level: 45,
    scenery: 'fair',
    light: 'grape twilight',
    colours: { panel: ['#0c98a0', '#083c50'] },
    frame: 'neon',
    symbols: ['balloon', 'circus-tent', 'party-popper', 'pool-8-ball', 'glowing-star'],
    tune: { beatsAMinute: 108, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 632 },
    moreSymbols,
  },
] satisfies Face[];
