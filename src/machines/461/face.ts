import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { pluck, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const nibble = (note: number) => effect(0.5, -24, (into) => run(into, [note, note + 4, note + 7], 0.07, pluck, { length: 0.12 }));

/** Folded round something, with the dots of the party. */
const napkin = (): Svg =>
  halo(128, 128, 126, '#fff0b0', 0.8) +
  solid([
    {
      d: 'M24 176Q60 96 112 84Q96 44 72 30Q112 26 128 70Q144 26 184 30Q160 44 144 84Q196 96 232 176Q236 226 128 230Q20 226 24 176z',
      c: ['#ffffff', '#ffe0ea', '#e890ac'],
      soft: 12,
    },
    ...[
      [70, 166],
      [112, 138],
      [156, 150],
      [190, 178],
      [132, 192],
      [88, 206],
    ].map(([x, y]) => ({ d: oval(x!, y!, 12), c: ['#ff6a8a', '#d8204c'], high: 0.2, seam: 2 })),
  ]);
/** The scatter that stays: full to the brim. */
const basket = (): Svg =>
  halo(128, 128, 128, '#ffd84a', 0.9) +
  each(3, (i) => at(30 + 56 * i, 6 + 14 * Math.abs(i - 1), 0.36, noto(['baguette-bread', 'grapes', 'cheese-wedge'][i]!))) +
  at(8, 34, 0.94, noto('basket'));

export default [
  {
    machine: 461,
    name: 'Polka Dot Picnic',
    level: 66,
    scenery: 'meadow',
    light: 'peach sunset',
    frame: 'icing',
    symbols: ['own:ladybug', 'watermelon', 'sandwich', 'strawberry', 'ant'],
    tune: { beatsAMinute: 111, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 461 },
    moreSymbols: { cherry: 'cherries', basket, napkin },
    pictures: { bow: icon('ribbon', 96) },
    sounds: { 'nibble-0': nibble(72), 'nibble-1': nibble(76), 'nibble-2': nibble(79) },
  },
] satisfies Face[];
