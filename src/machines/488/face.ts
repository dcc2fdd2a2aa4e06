import { halo, vivid } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, path, type Svg } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const wool = ['#ff9a6a', '#d8442a', '#7a1a1c'] as const;
const leather = ['#e0a868', '#a0602c', '#5c2c10'] as const;
/** A woven bag with a flap. */
const saddlebag = (): Svg =>
  halo(128, 136, 124, '#ffe0a0', 0.7) +
  solid(
    [
      { d: 'M34 84H222L232 210Q230 236 204 236H52Q26 236 24 210z', c: wool, soft: 9 },
      { d: 'M26 70Q128 34 230 70L222 138Q128 168 34 138z', c: leather, seam: 6, soft: 7 },
      { d: box(110, 124, 36, 48, 9), c: ['#fff0a0', '#e0a83a', '#8a5414'], seam: 5 },
    ],
    { line: 12 },
  ) +
  each(5, (i) =>
    path(`M${48 + i * 32} 190l16 16l16 -16`, { fill: 'none', stroke: '#ffe46a', 'stroke-width': 8, 'stroke-linecap': 'round' }),
  );

export default [
  {
    machine: 488,
    name: 'Llama Lookout',
    level: 39,
    scenery: 'alps',
    light: 'golden morning',
    colours: { panel: ['#0c9c94', '#083c44'] },
    frame: 'lacquer',
    symbols: ['llama', 'flute', 'ear-of-corn', 'scarf', 'potato'],
    tune: { beatsAMinute: 102, root: 64, scale: 'major', lead: 'reed', beat: 'hand', seed: 488 },
    moreSymbols: {
      saddlebag,
      gold: () => coin(128, 128, 120) + at(62, 60, 0.52, noto('llama')),
      silver: () => group({ filter: vivid(0.08) }, coin(128, 128, 120)) + at(62, 60, 0.52, noto('llama')),
    },
    pictures: { llama: icon('llama', 200) },
  },
] satisfies Face[];
