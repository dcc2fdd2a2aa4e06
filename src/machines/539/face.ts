import { halo } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const leather = ['#f08a5a', '#a83c2c', '#54101c'] as const;
/** Upside down, as players shake it. */
const cup = () =>
  halo(128, 128, 124, '#f0c8ff', 0.6) +
  solid(
    [
      { d: 'M62 40Q128 16 194 40L220 208Q128 252 36 208z', c: leather, soft: 9 },
      { d: oval(128, 42, 66, 18), c: ['#ffd0a0', '#c8603c', '#7a2420'], seam: 5 },
      { d: 'M40 178Q128 220 216 178L220 208Q128 252 36 208z', c: ['#fff0a0', '#e0a83a', '#8a5414'], seam: 6 },
    ],
    { line: 12 },
  );

export default [
  {
    machine: 539,
    name: 'Tumbling Pips',
    level: 9,
    scenery: 'city',
    light: 'lilac dusk',
    colours: { panel: ['#d03468', '#500c34'] },
    frame: 'bulbs',
    symbols: ['own:dice', 'own:top-hat', 'own:cocktail', 'watch', 'money-bag'],
    tune: { beatsAMinute: 118, root: 60, scale: 'dorian', lead: 'pluck', beat: 'club', seed: 539 },
    pictures: { cup: symbolDrawing(170, cup), die: symbolDrawing(110, () => at(0, 0, 1, symbols.dice())) },
  },
] satisfies Face[];
