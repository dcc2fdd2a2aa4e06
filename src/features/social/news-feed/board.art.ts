import { INK } from '../../../../assets/draw/colours.ts';
import { bevel, halo, shadow } from '../../../../assets/draw/light.ts';
import { flatNoto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, type Point, poly } from '../../../../assets/draw/shapes.ts';
import { at, each, lin, line, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';

/** Cork, with the holes of older notices. */
export function cork(width: number, height: number): Svg {
  const chance = random(11);
  const spot = (colour: string, size: number) =>
    path(oval(chance() * width, chance() * height, 2 + chance() * size, 1 + chance() * size * 0.6), { fill: colour, opacity: 0.5 });
  return (
    path(box(0, 0, width, height), { fill: lin(['#e8b070', '#c8864a', '#a0602c']) }) +
    each(420, (i) => spot(i % 3 ? '#8a4c1c' : '#ffd49a', 4)) +
    each(24, () => path(oval(chance() * width, chance() * height, 2), { fill: '#4a2408', opacity: 0.8 }))
  );
}

/** A sheet of the harbour's newspaper, torn at its lower edge. Only its middle stretches. */
export function sheet(width: number, height: number): Svg {
  const chance = random(5);
  const teeth = 24;
  const edge = Array.from({ length: teeth + 1 }, (_, i): Point => [width - (i * width) / teeth, height - 3 - chance() * 9]);
  const paper = poly([[0, 0], [width, 0], ...edge]);
  return path(paper, { fill: lin(['#fffef8', '#fbf4e0', '#f0e0bc']), filter: shadow(5, 6, 0.45), stroke: '#c8a468', 'stroke-width': 1.5 });
}

/** Holds a sheet on the board. */
export const pin = (size: number, tones: readonly string[]): Svg => {
  const r = size * 0.34;
  return (
    path(oval(size / 2, size / 2, r), { fill: rad(tones, [0.36, 0.3, 0.8]), stroke: INK, 'stroke-width': 3, filter: shadow(5, 4, 0.5) }) +
    path(oval(size / 2, size / 2, r * 0.5), { fill: rad(tones, [0.4, 0.3, 0.7]), filter: bevel(2, tones.at(-1)!) }) +
    path(oval(size * 0.42, size * 0.4, r * 0.2), { fill: '#fff', opacity: 0.8 })
  );
};

/** The line below a headline. */
export const rule = (width: number): Svg => line(`M0 3H${width}`, '#4a2c10', 4) + line(`M0 9H${width}`, '#4a2c10', 1.5);

/** A photo of 260 × 260: on bare paper its beam and the stars would hang about. */
export function lighthouseByNight(): Svg {
  const photo = box(6, 14, 248, 232, 16);
  return (
    path(photo, { fill: lin(['#16206c', '#3a48b4', '#8c74d8']), stroke: INK, 'stroke-width': 8, filter: shadow(5, 4, 0.45) }) +
    within(
      photo,
      halo(130, 70, 130, '#ffe9a0', 0.5),
      path(box(0, 196, 260, 64), { fill: lin(['#1c78b8', '#0c2c64']) }),
      each(6, (i) => line(`M${18 + ((i * 97) % 210)} ${212 + (i % 3) * 12}h26`, '#8cd8f8', 3, { opacity: 0.5 })),
      at(28, 18, 1, flatNoto('lighthouse', 204)),
    ) +
    path(photo, { fill: 'none', stroke: '#fffaf0', 'stroke-width': 3, opacity: 0.5 })
  );
}
