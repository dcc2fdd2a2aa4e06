import { random } from '../../../assets/draw/random.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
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
    pictures,
  },
  {
    machine: 422,
    name: 'Gobbler at Harvest',
    level: 92,
    scenery: 'farm',
    light: 'amber autumn',
    frame: 'vine',
    symbols: ['turkey', 'rooster', 'pie', 'ear-of-corn', 'maple-leaf'],
    tune: { beatsAMinute: 118, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 422 },
    ...more,
    pictures,
  },
] satisfies Face[];
