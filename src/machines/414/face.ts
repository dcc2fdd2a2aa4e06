import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing, icon } from '../../../assets/package.ts';

const shell = 'M128 18C186 18 216 98 216 148C216 202 178 238 128 238C78 238 40 202 40 148C40 98 70 18 128 18Z';
/** A golden egg. */
const egg = (): Svg =>
  solid([{ d: shell, c: ['#fff6a8', '#ffc42e', '#c86a08'], soft: 9, round: true }], { line: 13 }) +
  path('M92 58C70 84 62 116 64 144C74 112 88 82 112 56C106 50 98 50 92 58Z', { fill: '#ffffff', opacity: 0.7 });

/** An armful of straw, with its stalks in all directions. */
const straw = (): Svg => {
  const chance = random(414);
  return each(130, (i) => {
    const [x, y] = [30 + chance() * 300, 50 + chance() * 66];
    const [across, up] = [50 + chance() * 60, (chance() - 0.5) * 62];
    const tone = ['#a86a10', '#d89a24', '#f4c44a', '#ffe48a'][Math.min(3, Math.floor(i / 34))]!;
    return line(`M${x - across / 2} ${y - up / 2}L${x + across / 2} ${y + up / 2}`, tone, 9, { 'stroke-linecap': 'round' });
  });
};

/** As tall as two or three symbols: he stands on top of the heap of ears that he has picked together. */
const strutting = (bird: string, rows: number) => (): Svg => {
  const height = tallHeight(rows);
  return (
    solid([
      { d: box(6, 6, 244, height - 12, 40), c: ['#fff3a8', '#ffc02e', '#b86408'], soft: 10 },
      { d: box(24, 24, 208, height - 48, 28), c: ['#ffb05a', '#e8502a', '#8c1c2c'], seam: 4 },
    ]) +
    each(rows * 2, (i) => at(i % 2 ? 122 : 30, height - 128 - 54 * Math.floor(i / 2), 0.4, noto('ear-of-corn'))) +
    halo(128, height * 0.36, 130, '#fff0a8', 0.9) +
    at(4, height * 0.36 - 128, 0.97, noto(bird))
  );
};
const tall = (bird: string) => ({ 2: { 'tall-2': strutting(bird, 2) }, 3: { 'tall-3': strutting(bird, 3) } });

const more = { moreSymbols: { coin: egg, chick: 'hatching-chick' } };
const pictures = { straw: drawing(360, 150, straw, { over: 40 }), nest: icon('nest-with-eggs', 220) };

export default [
  {
    machine: 414,
    name: 'Early Strut',
    level: 3,
    scenery: 'farm',
    light: 'red sunrise',
    frame: 'timber',
    symbols: ['rooster', 'chicken', 'alarm-clock', 'ear-of-corn', 'cooking'],
    tune: { beatsAMinute: 102, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 414 },
    ...more,
    tallSymbols: tall('rooster'),
    pictures,
  },
  {
    machine: 422,
    name: 'Gobbler at Harvest',
    level: 92,
    scenery: 'harvest',
    light: 'amber autumn',
    colours: { panel: ['#a82c50', '#400c24'] },
    frame: 'vine',
    symbols: ['turkey', 'rooster', 'pie', 'ear-of-corn', 'maple-leaf'],
    tune: { beatsAMinute: 118, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 1426 },
    ...more,
    tallSymbols: tall('turkey'),
    pictures,
  },
] satisfies Face[];
