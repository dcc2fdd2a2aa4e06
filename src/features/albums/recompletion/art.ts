import { FRAME, INK } from '../../../../assets/draw/colours.ts';
import { halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, ink, lin, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { art, drawing } from '../../../../assets/package.ts';

const tones = [
  ['#9be4ff', '#2a8cf0', '#1440a8'],
  ['#ffc2dc', '#f0569c', '#8a1460'],
  ['#c8f48a', '#3cb43c', '#0a5a3a'],
] as const;
const names = ['cherries', 'tropical-fish', 'crown'];
/** Three copies of cards, spread like a hand. */
const hand = (): Svg =>
  names
    .map((name, i) => {
      const sheet = box(0, 0, 128, 160, 16);
      const card =
        ink(sheet, 10, { filter: shadow(7, 7, 0.45) }) +
        path(sheet, { fill: '#ffffff' }) +
        within(box(10, 10, 108, 140, 9), path(box(10, 10, 108, 140), { fill: lin(tones[i]!) }), rays(64, 80, 120, 14, '#ffffff', 0.4)) +
        at(14, 30, 100 / 256, noto(name));
      return at(26 + i * 62, 34 + Math.abs(i - 1) * 14, 1, turn((i - 1) * 13, 64, 80, card));
    })
    .join('') + at(168, 128, 92 / 256, noto('coin'));
const arrows = (): Svg =>
  halo(60, 60, 58, '#ffffff', 0.6) +
  metalEdge(box(8, 8, 104, 104, 52), 8) +
  path(box(14, 14, 92, 92, 46), { fill: lin(['#ff8a6a', '#e0283c', '#8a0c34']), stroke: INK, 'stroke-width': 4 }) +
  path(box(24, 18, 72, 26, 13), { fill: lin(FRAME), opacity: 0.3 });

export default [
  art('album_recompletion', { pictures: { hand: drawing(280, 230, hand, { over: 20 }), round: drawing(120, 120, arrows, { over: 12 }) } }),
  art('album_conversion_banner', { pictures: { spares: drawing(280, 230, hand, { over: 20 }) } }),
];
