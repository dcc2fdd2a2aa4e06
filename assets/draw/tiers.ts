/** Medals of the loyalty programme. */

import type { Tones } from './colours.ts';
import { GOLD } from './letters.ts';
import { bevel, glint, shadow } from './light.ts';
import { oval, star } from './shapes.ts';
import { ink, lin, path, rad, type Svg } from './svg.ts';

/** By the names of its tiers. */
export const tierTones = {
  Bronze: ['#ffc89c', '#c46a2a', '#6a2c08'],
  Silver: ['#ffffff', '#b4bccc', '#5a6478'],
  Gold: ['#fff6b0', '#ffbe1c', '#b85a04'],
  Platinum: ['#f4fffc', '#8cd0c8', '#2c6a70'],
  Diamond: ['#e8fbff', '#5cc8ff', '#1458b0'],
  RoyalDiamond: ['#f4d0ff', '#a848f0', '#4c1098'],
  BlackDiamond: ['#8c80a4', '#2c2040', '#07020e'],
} as const satisfies Record<string, Tones>;

/** On a field of 160. */
export const medal = ([light, full, dark]: Tones): Svg =>
  ink(oval(80, 80, 70), 8, { filter: shadow(5, 5, 0.5) }) +
  path(oval(80, 80, 69), { fill: lin(GOLD), filter: bevel(5) }) +
  path(oval(80, 80, 55), { fill: rad([light, full, dark], [0.4, 0.28, 0.85]), stroke: '#8a4206', 'stroke-width': 3 }) +
  path(star(80, 82, 5, 36, 16), { fill: lin(['#ffffff', '#fff0b0']), stroke: dark, 'stroke-width': 4, 'stroke-linejoin': 'round' }) +
  glint(112, 50, 14);
