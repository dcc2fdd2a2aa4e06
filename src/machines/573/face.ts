import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing } from '../../../assets/package.ts';

type Tones = readonly [string, string, string];
const gold: Tones = ['#fff3a0', '#ffc02e', '#a85c08'];

/** A face on a lacquered disc with a golden rim. */
const mask = (tones: Tones, figure: string) => (): Svg =>
  solid(
    [
      { d: oval(128, 128, 112), c: gold, soft: 5 },
      { d: oval(128, 128, 94), c: tones, round: true, seam: 6 },
    ],
    { line: 12 },
  ) + at(38, 36, 0.7, noto(figure));
/** Its word tells it from the same animal among the symbols that pay. */
const wildMask = (tones: Tones, figure: string) => (): Svg => mask(tones, figure)() + label('WILD', 128, 220, 68, { fill: GOLD, max: 220 });
const goldenPanda = (): Svg => halo(128, 128, 126, '#ffe46a', 0.9) + rays(128, 128, 122, 16, '#ffb81e', 0.9) + mask(gold, 'panda')();

const green: Tones = ['#c8f08a', '#5cb03c', '#1e6428'];
const stalk = (x: number, height: number) =>
  Array.from({ length: Math.floor((height - 40) / 92) }, (_, i) => ({
    d: box(x - 14, 28 + i * 92, 28, 88, 9),
    c: green,
    soft: 5,
    seam: 5,
  }));
const leaf = (x: number, y: number, angle: number) => ({
  d: 'M0 0C22 -26 66 -30 96 -6C64 14 24 20 0 0z',
  c: green,
  seam: 5,
  transform: `translate(${x} ${y}) rotate(${angle})`,
});
/** 80 × 64: what flies about when a wild wins. */
const looseLeaf = (): Svg => solid([{ ...leaf(4, 36, 0), transform: 'translate(4 36) scale(0.75)' }], { line: 7, drop: false });
/** A face as high as so many rows, in a grove of bamboo. */
const tall = (rows: number, figure: string, ground: Tones) => (): Svg => {
  const height = tallHeight(rows);
  const [top, bottom] = [70, height - 70];
  return (
    solid([
      { d: box(6, 6, 244, height - 12, 40), c: gold, soft: 6 },
      { d: box(20, 20, 216, height - 40, 30), c: ground, seam: 5 },
      ...[52, 204].flatMap((x) => stalk(x, height)),
      leaf(54, top, 20),
      leaf(202, top, 160),
      leaf(54, bottom, -24),
      leaf(202, bottom, 204),
    ]) +
    halo(128, height / 2, 124, '#fff6c8', 0.9) +
    at(-4, height / 2 - 132, 1.03, noto(figure))
  );
};

export default [
  {
    machine: 573,
    name: 'Bamboo Balance',
    level: 89,
    scenery: 'pagoda',
    light: 'jade mist',
    frame: 'vine',
    symbols: ['panda', 'tiger-face', 'folding-hand-fan', 'dumpling', 'teacup-without-handle'],
    tune: { beatsAMinute: 95, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 573 },
    moreSymbols: {
      'mask-panda': wildMask(['#ff8a7a', '#d81c34', '#6a0418'], 'panda'),
      'mask-tiger': wildMask(['#7ad0ff', '#1c6ad8', '#0a2470'], 'tiger-face'),
      bamboo: 'pine-decoration',
      drum: 'drum',
      'golden-panda': goldenPanda,
    },
    pictures: { leaf: drawing(80, 64, looseLeaf) },
    tallSymbols: {
      2: { 'tall-tiger': tall(2, 'tiger-face', ['#ffd88a', '#f08a3c', '#a83c10']) },
      3: { 'tall-panda': tall(3, 'panda', ['#a8f0d0', '#2ca07a', '#0c4a3c']) },
    },
  },
] satisfies Face[];
