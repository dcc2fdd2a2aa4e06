import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Svg } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const mirrorBall = (): Svg =>
  halo(128, 120, 126, '#ff8ae8', 0.9) +
  rays(128, 120, 124, 18, '#8af4ff', 0.9) +
  at(30, 4, 0.77, noto('mirror-ball')) +
  label('JACKPOT', 128, 222, 56, { fill: GOLD, max: 240 });
const token = (): Svg => coin(128, 128, 116) + at(52, 50, 0.6, noto('headphone'));
/** Pressed in gold, with grooves and a label. */
const record = (): Svg =>
  solid([{ d: oval(128, 128, 120), c: ['#fff6b8', '#ffc933', '#b86a08'], soft: 8 }]) +
  each(6, (i) => `<circle cx="128" cy="128" r="${112 - 8 * i}" fill="none" stroke="#a85c06" stroke-width="2" opacity=".45"/>`) +
  solid([{ d: oval(128, 128, 58), c: ['#ff8ad0', '#d81c8c', '#780a58'] }], { line: 6, drop: false });

export default [
  {
    machine: 391,
    name: 'Roller Rink Jive',
    level: 16,
    scenery: 'disco',
    light: 'magenta sunset',
    colours: { panel: ['#0c9cac', '#083c5c'] },
    frame: 'neon',
    symbols: ['roller-skate', 'radio', 'skateboard', 'cup-with-straw', 'sunglasses'],
    tune: { beatsAMinute: 101, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 391 },
    moreSymbols: { 'mirror-ball': mirrorBall, token },
    pictures: { token: symbolDrawing(96, token), record: symbolDrawing(240, record) },
  },
] satisfies Face[];
