import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

/** White, so that every reel can give it a colour. Its pattern shows how it turns. */
const plate = () =>
  solid([{ d: oval(128, 128, 118), c: ['#ffffff', '#f4f0f4', '#b8b0c0'], soft: 9 }], { line: 12 }) +
  line(oval(128, 128, 92), '#d8d0dc', 6) +
  each(8, (i) => turn(i * 45, 128, 128, path('M128 18q14 10 0 22q-14 -10 0 -22z', { fill: '#9a90a8' })));

export default [
  {
    machine: 335,
    name: 'Rice Roll Counter',
    level: 49,
    scenery: 'tavern',
    light: 'paper white noon',
    frame: 'lacquer',
    symbols: ['sushi', 'bento-box', 'fried-shrimp', 'rice-ball', 'steaming-bowl'],
    tune: { beatsAMinute: 109, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 1335 },
    moreSymbols: { sake: 'sake', served: () => plate() + at(38, 28, 0.7, noto('sushi')) },
    pictures: { plate: symbolDrawing(146, plate), roll: icon('sushi', 104) },
  },
] satisfies Face[];
