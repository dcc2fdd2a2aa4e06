import { darker, lighter } from './colours.ts';
import { placed } from './emblems.ts';
import { label, textWidth } from './letters.ts';
import { glint, halo, shadow } from './light.ts';
import { ink, lin, path, type Svg, turn } from './svg.ts';
import type { Theme } from './theme.ts';
import { metalEdge } from './ui/surfaces.ts';

export const logoSize = [560, 88] as const;

/** The machine's name on a sign as wide as it needs, held by its two best figures. */
export function machineLogo({ panel, glow, light, frame }: Theme, name: string, hero: () => Svg, second: () => Svg): Svg {
  const [x, y] = [logoSize[0] / 2, logoSize[1] / 2];
  const words = name.toUpperCase();
  const wide = Math.min(textWidth(words, 46), 390);
  const [left, right] = [x - wide / 2 - 44, x + wide / 2 + 44];
  const sign = `M${left} 22Q${x} 0 ${right} 22V78Q${x} 64 ${left} 78z`;
  return (
    ink(sign, 12, { filter: shadow(4, 4, 0.55) }) +
    path(sign, { fill: lin([lighter(panel[0], 0.15), panel[0], panel[1]]) }) +
    halo(x, y - 2, wide / 2, glow, 0.55, 26) +
    metalEdge(sign, 5, frame) +
    label(words, x, y - 3, 46, {
      fill: ['#ffffff', lighter(light, 0.3), lighter(glow, 0.1)],
      line: darker(panel[1], 0.55),
      lineWidth: 9,
      max: wide,
      arc: wide * 6.5,
    }) +
    turn(-10, left, y, placed(hero, left - 4, y, 100)) +
    turn(12, right, y, placed(second, right, y + 4, 78)) +
    glint(right - 52, 16, 13)
  );
}
