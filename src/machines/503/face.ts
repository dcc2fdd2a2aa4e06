import { glint, halo } from '../../../assets/draw/light.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { clink, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const lump = 'M44 96L92 34L168 26L226 84L234 158L176 228L88 232L26 174z';
const facets = (light: string, dark: string, deep: string): Svg =>
  solid(
    [
      { d: lump, c: [light, dark, deep], soft: 10 },
      { d: 'M92 34L168 26L150 96L84 104z', c: [light, light, dark], seam: 4 },
      { d: 'M84 104L150 96L176 228L88 232z', c: [dark, dark, deep], seam: 4 },
    ],
    { line: 12 },
  );
const nugget = () => halo(128, 128, 126, '#ffe46a', 0.9) + facets('#fff6a8', '#f0b02c', '#9a5c10') + glint(176, 66, 26);
const stone = () => facets('#c8b8a8', '#80706c', '#403440');
const wildCart = (gem: () => Svg) => () => halo(128, 128, 126, '#ffd88a', 0.8) + at(0, 22, 0.9, symbols.cart()) + at(74, -8, 0.42, gem());

export default [
  {
    machine: 503,
    name: 'Nugget Wagon',
    level: 96,
    scenery: 'cave',
    light: 'gold lamplight',
    frame: 'timber',
    symbols: ['own:cart', 'own:pickaxe', 'own:lantern', 'own:helmet', 'money-bag'],
    tune: { beatsAMinute: 112, root: 57, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 503 },
    moreSymbols: {
      nugget,
      'ruby-cart': wildCart(symbols.ruby),
      'diamond-cart': wildCart(symbols.diamond),
      'lit-lantern': () => halo(128, 128, 126, '#fff08a', 1) + symbols.lantern(),
      dynamite: () => halo(128, 128, 126, '#ff8a5a', 1) + symbols.dynamite(),
    },
    pictures: { stone: symbolDrawing(150, stone), nugget: symbolDrawing(150, nugget), pickaxe: symbolDrawing(90, symbols.pickaxe) },
    sounds: {
      pick: effect(0.5, -19, (into) => (thump(into, { level: 0.9 }), clink(into, { at: 0.05, note: 84 }))),
      call: effect(0.9, -21, (into) => [76, 81, 88].forEach((note, i) => clink(into, { at: 0.13 * i, note }))),
      sparkle: effect(0.8, -20, (into) => sparkle(into, 0, 0.7, 12)),
    },
  },
] satisfies Face[];
