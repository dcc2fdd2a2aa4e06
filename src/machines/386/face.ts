import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { rowStep, tallHeight } from '../../../assets/faces/reel-symbols.ts';

const fur = ['#ffe08a', '#f4b03c', '#b86a14'];
const spot = ['#b8682c', '#8a4418', '#5c2808'];
/** From the ears to the knees, three rows high. */
const tallGiraffe = (): Svg => {
  const patches = [
    [104, 300, 20],
    [152, 330, 24],
    [100, 372, 26],
    [150, 410, 28],
    [96, 452, 30],
    [154, 496, 32],
    [90, 542, 34],
    [160, 588, 36],
    [92, 640, 38],
    [168, 690, 38],
  ] as const;
  return (
    solid([
      { d: 'M92 210H164C166 400 172 560 214 760H42C84 560 90 400 92 210z', c: fur, soft: 9 },
      ...patches.map(([x, y, r]) => ({ d: oval(x, y, r, r * 0.9), c: spot, high: 0.2 })),
      { d: box(88, 12, 18, 74, 9), c: spot },
      { d: box(150, 12, 18, 74, 9), c: spot },
      { d: oval(97, 18, 16), c: ['#8a4418', '#4c2008'], round: true },
      { d: oval(159, 18, 16), c: ['#8a4418', '#4c2008'], round: true },
      { d: oval(36, 100, 34, 17), c: fur, transform: 'rotate(18 36 100)' },
      { d: oval(220, 100, 34, 17), c: fur, transform: 'rotate(-18 220 100)' },
      { d: 'M60 118C60 70 92 54 128 54S196 70 196 118C196 150 184 170 182 196H74C72 170 60 150 60 118z', c: fur, soft: 9 },
      { d: oval(128, 204, 70, 50), c: ['#fff0c8', '#f0c888', '#b8804c'], round: true },
      { d: oval(104, 196, 8, 11), c: ['#6a3414', '#4c2008'], high: 0 },
      { d: oval(152, 196, 8, 11), c: ['#6a3414', '#4c2008'], high: 0 },
      { d: oval(92, 126, 17, 21), c: ['#2a1408', '#140804'], high: 0 },
      { d: oval(164, 126, 17, 21), c: ['#2a1408', '#140804'], high: 0 },
    ]) +
    `<g fill="#fff"><circle cx="98" cy="118" r="7"/><circle cx="170" cy="118" r="7"/></g><path d="M104 226Q128 244 152 226" fill="none" stroke="#6a3414" stroke-width="7" stroke-linecap="round"/>`
  );
};

const goldElephant = (): Svg =>
  halo(128, 128, 126, '#ffe46a', 0.9) + at(14, 2, 0.88, noto('elephant')) + label('JACKPOT', 128, 232, 54, { fill: GOLD, max: 236 });

/** A house with a window for each of them. */
const house = (who: string) => (): Svg => {
  const height = tallHeight(who.length);
  const windows = [...who].map((_, row) => ({
    d: box(30, 34 + row * rowStep, 196, 196, 30),
    c: ['#3c1c50', '#5c2c6c', '#8c4480'],
    seam: 4,
  }));
  return (
    solid([{ d: box(6, 6, 244, height - 12, 40), c: ['#fff3a8', '#ffc02e', '#b86408'], soft: 10 }, ...windows]) +
    each(
      who.length,
      (row) =>
        halo(128, 132 + rowStep * row, 92, '#ffe9a0', 0.8) +
        at(22, 26 + rowStep * row, 0.83, noto(who[row] === 'E' ? 'elephant' : 'giraffe')),
    )
  );
};
const houses = (...all: string[]) => Object.fromEntries(all.map((who) => [`frame-${who}`, house(who)]));

export default [
  {
    machine: 386,
    name: 'Tall Neighbours',
    level: 55,
    scenery: 'savanna',
    light: 'apricot dawn',
    frame: 'timber',
    symbols: ['giraffe', 'lion', 'zebra', 'bird', 'deciduous-tree'],
    tune: { beatsAMinute: 106, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 386 },
    moreSymbols: {
      'gold-elephant': goldElephant,
      'night-scatter': () =>
        at(10, -16, 0.92, noto('full-moon')) + at(44, 20, 0.66, noto('giraffe')) + label('SCATTER', 128, 214, 66, { fill: GOLD, max: 244 }),
    },
    tallSymbols: {
      2: houses('GE', 'EG', 'EE'),
      3: { 'tall-giraffe': tallGiraffe, ...houses('GGE', 'GEG', 'EGG', 'GEE', 'EGE', 'EEG', 'EEE') },
    },
  },
] satisfies Face[];
