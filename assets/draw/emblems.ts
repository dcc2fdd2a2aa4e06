/** The symbols that a machine makes of its figures, each on a field of 256 × 256. */
import { darker, INK, lighter } from './colours.ts';
import { GOLD, label } from './letters.ts';
import { glint, halo, rays, shadow } from './light.ts';
import { box, oval, star } from './shapes.ts';
import { solid } from './solid.ts';
import { at, ink, lin, line, path, rad, type Svg, within } from './svg.ts';
import { ribbonWord } from './symbols/specials.ts';
import type { Theme } from './theme.ts';
import { metalEdge } from './ui/surfaces.ts';

/** A figure of 256 × 256 at another size, by its middle. */
export const placed = (figure: () => Svg, x: number, y: number, size: number): Svg => at(x - size / 2, y - size / 2, size / 256, figure());

export function emblems({ panel, accent, glow, frame }: Theme) {
  const plate = (d: string, [light, dark]: readonly [string, string], beams: number) =>
    ink(d, 16, { filter: shadow(4, 3, 0.45) }) +
    path(d, { fill: rad([lighter(glow, 0.6), [light, 0.62], dark], [0.5, 0.45, 0.7]) }) +
    (beams ? within(d, rays(128, 124, 190, beams, '#ffffff', 0.55)) : '') +
    metalEdge(d, 10, frame);
  const plates = [
    () => plate(box(6, 8, 244, 238, 30), panel, 12),
    () => plate(oval(128, 128, 114), [lighter(accent, 0.15), darker(accent, 0.4)], 0),
  ];
  const burst = star(128, 122, 14, 124, 100);
  const medal = star(128, 112, 8, 114, 88);
  return {
    /** The two that pay most stand on plates, so that players see their worth. */
    onPlate: (rank: number, figure: () => Svg): Svg => (plates[rank] ? plates[rank]() + placed(figure, 128, 126, 214) : figure()),
    /** The hero looks over the word. */
    wild: (hero: () => Svg): Svg =>
      solid([{ d: burst, c: ['#fff6a0', '#ffa81e', '#e8341c'], round: [0.5, 0.35, 0.65], soft: 6 }], { line: 14 }) +
      line(burst, lin(GOLD), 6) +
      placed(hero, 128, 88, 156) +
      label('WILD', 128, 184, 112, {
        fill: ['#ffffff', '#fff6c8', '#ffd24a'],
        max: 222,
        lineWidth: 17,
        line: INK,
        rim: [lighter(panel[0], 0.2), panel[0]],
      }),
    /** On every machine players know it by its light and its blue band. */
    scatter: (hero: () => Svg): Svg =>
      halo(128, 116, 132, '#8ff5ff', 0.9) +
      solid([
        { d: medal, c: ['#e8ffff', '#5ad4ff', '#1f6ae8'], soft: 4 },
        { d: oval(128, 112, 78), c: ['#5a8cff', '#2438c0', '#120c68'], round: [0.5, 0.4, 0.6], seam: 6, high: 0.3 },
      ]) +
      placed(hero, 128, 108, 142) +
      glint(206, 44, 28) +
      ribbonWord('SCATTER', 46, ['#46c8ff', '#1766d8', '#0d2f92']),
  };
}
