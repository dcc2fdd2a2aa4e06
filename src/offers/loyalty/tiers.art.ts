import type { Tones } from '../../../assets/draw/colours.ts';
import { GOLD } from '../../../assets/draw/letters.ts';
import { bevel, glint, shadow } from '../../../assets/draw/light.ts';
import { box, star } from '../../../assets/draw/shapes.ts';
import { ink, lin, path, rad, type Svg } from '../../../assets/draw/svg.ts';

const shieldOf = (size: number) => {
  const [left, right, top, bottom] = [80 - size, 80 + size, 82 - size, 84 + size * 1.05];
  return `M80 ${top - 6}L${right} ${top + 10}V${82}C${right} ${82 + size * 0.6} ${80 + size * 0.5} ${bottom - 8} 80 ${bottom}C${80 - size * 0.5} ${bottom - 8} ${left} ${82 + size * 0.6} ${left} 82V${top + 10}z`;
};

/** The badge of the brand before, on a field of 160. */
export const shield = ([light, full, dark]: Tones): Svg =>
  ink(shieldOf(63), 8, { filter: shadow(5, 5, 0.5) }) +
  path(shieldOf(62), { fill: lin(GOLD), filter: bevel(5) }) +
  path(shieldOf(48), { fill: rad([light, full, dark], [0.4, 0.28, 0.85]), stroke: '#8a4206', 'stroke-width': 3 }) +
  path(star(80, 82, 4, 34, 12), { fill: lin(['#ffffff', '#fff0b0']), stroke: dark, 'stroke-width': 4, 'stroke-linejoin': 'round' }) +
  glint(108, 46, 12);

/** Behind the sum, on a field of 760 × 150. */
export const banner = ([light, full, dark]: Tones): Svg =>
  ink(box(8, 8, 744, 130, 40), 6, { filter: shadow(5, 5, 0.5) }) +
  path(box(8, 8, 744, 130, 40), { fill: lin(GOLD), filter: bevel(4) }) +
  path(box(18, 18, 724, 110, 32), { fill: lin([full, dark]) }) +
  path(box(26, 22, 708, 40, 22), { fill: light, opacity: 0.22 });
