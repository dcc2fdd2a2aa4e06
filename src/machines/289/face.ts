import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg, within } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

const wood = ['#d8a060', '#9a6230', '#5c3414'] as const;
/** Planks with moss on their upper edge. */
const sign = (): Svg =>
  solid(
    [
      { d: box(10, 14, 280, 400, 26), c: wood, soft: 8 },
      {
        d: 'M10 60V40C10 24 22 14 40 14H260C278 14 290 24 290 40V84C276 96 268 62 252 70C238 78 232 50 214 52C198 54 196 92 180 88C166 84 162 48 144 50C126 52 128 74 112 74C96 74 94 46 76 50C58 54 56 92 40 94C24 96 26 62 10 60z',
        c: ['#c8f07a', '#5cab34', '#226020'],
        soft: 6,
        seam: 5,
      },
    ],
    { line: 12 },
  ) + each(3, (i) => path(box(24, 150 + i * 84, 252, 5, 2), { fill: '#4a2810', opacity: 0.55 }));

/** A round picture of where a trail leads, with its animals. */
const trail = (...animals: readonly string[]) =>
  symbolDrawing(250, () => {
    const hole = 'M128 20A108 108 0 1 1 127.9 20z';
    return (
      solid([{ d: 'M128 6A122 122 0 1 1 127.9 6z', c: wood, soft: 6 }], { line: 8 }) +
      within(
        hole,
        path(hole, { fill: '#a8e8f0' }) +
          at(-20, 30, 0.7, noto('evergreen-tree')) +
          at(130, 16, 0.76, noto('deciduous-tree')) +
          path('M0 170Q128 120 256 170V256H0z', { fill: '#5cab34' }) +
          path('M96 256Q150 206 118 168Q108 154 128 146Q150 160 146 176Q178 210 172 256z', { fill: '#f0d8a0' }),
      ) +
      animals.map((name, i) => at(128 - 46 * animals.length + i * 92, 138, 0.36, noto(name))).join('')
    );
  });

export default [
  {
    machine: 289,
    name: 'Mossy Mile',
    level: 120,
    scenery: 'forest',
    light: 'emerald morning',
    frame: 'vine',
    symbols: ['fox', 'hedgehog', 'own:basket', 'mushroom', 'hiking-boot'],
    tune: { beatsAMinute: 107, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 1290 },
    moreSymbols: { emerald: 'own:emerald' },
    pictures: {
      girl: icon('girl', 120),
      basket: symbolDrawing(58, symbols.basket),
      chest: icon('treasure-chest', 260),
      sign: drawing(300, 430, sign),
      'trail-0': trail('hedgehog'),
      'trail-1': trail('hedgehog', 'rabbit'),
      'trail-2': trail('hedgehog', 'rabbit', 'owl'),
    },
  },
] satisfies Face[];
