/*
 * Paints a cavern by layering SVG strings: a glow in the middle, rows of stone teeth from roof and
 * floor, hills, clusters of crystals, then a last roof row and floor in front that frame the view.
 * Teeth and the floating lights draw on one random sequence. The number of teeth depends on the
 * width, so a new width also moves the lights.
 */
import { darker, lighter } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { random } from '../random.ts';
import { type Point, poly } from '../shapes.ts';
import { at, each, lin, path, type Svg, turn } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { hills } from './land.ts';

/** Deep in the mountain, where crystals are the only light. */
export function cave({ far, mid, near, light, accent, glow }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  /** A row of stones that hang from the roof or, with a length below 0, grow from the ground. */
  const teeth = (y: number, length: number, apart: number, stone: string) => {
    // Two points make one tooth, so a width of 1600 with teeth 120 apart gives 14 teeth and 29
    // points, the last near x 1680 and thus past the edge.
    const count = Math.ceil(width / apart);
    const edge = Array.from({ length: 2 * count + 1 }, (_, i): Point => {
      // Odd points are tips at 0.5 to 1 of the length, even ones the gaps at 0.2 to 0.3. The
      // sideways shift stays within 0.15 of the spacing, less than half the distance between
      // neighbours, so points keep their order.
      return [(i * apart) / 2 + (chance() - 0.5) * apart * 0.3, y + length * (i % 2 ? 0.5 + chance() * 0.5 : 0.2 + chance() * 0.1)];
    });
    return path(poly([[-apart, y], ...edge, [width + apart, y]]), {
      fill: lin(length > 0 ? [darker(stone, 0.3), lighter(stone, 0.12)] : [lighter(stone, 0.12), darker(stone, 0.3)]),
    });
  };
  // The base sits at the origin and the crystal leans about it. The length must exceed 24, or the
  // shoulders would drop to the base or below.
  const crystal = (angle: number, length: number, colour: string) =>
    turn(
      angle,
      0,
      0,
      path(`M-13 0L-19 ${24 - length}L0 ${-length}L19 ${24 - length}L13 0z`, {
        fill: lin([lighter(colour, 0.5), colour, darker(colour, 0.4)]),
      }),
      path(`M-13 0L-19 ${24 - length}L0 ${-length}L-3 0z`, { fill: '#fff', opacity: 0.35 }),
    );
  // Leaning crystals come first and the upright one of 136 last, so it stands in front; both lists
  // need five entries.
  const cluster = (x: number, y: number, scale: number, colour: string) =>
    at(
      width * x,
      height * y,
      scale,
      halo(0, -50, 150, colour, 0.7),
      each(5, (i) => crystal([-48, 46, -22, 24, 0][i]!, [70, 76, 104, 96, 136][i]!, colour)),
      glint(8, -118, 16),
    );
  return (
    halo(width / 2, height * 0.5, width * 0.6, glow, 0.5, height * 0.5) +
    teeth(0, height * 0.5, 120, far) +
    teeth(height * 0.9, -height * 0.45, 140, far) +
    teeth(0, height * 0.32, 170, mid) +
    path(hills(width, height, height * 0.72, 26, seed), { fill: lin([lighter(mid, 0.1), darker(mid, 0.3)]) }) +
    cluster(0.21, 0.74, 0.8, light) +
    cluster(0.79, 0.72, 0.9, accent) +
    cluster(0.5, 0.8, 0.9, glow) +
    cluster(0.13, 0.84, 1.5, accent) +
    cluster(0.88, 0.76, 1.6, glow) +
    cluster(0.02, 0.8, 1.1, glow) +
    teeth(0, height * 0.2, 230, near) +
    path(hills(width, height, height * 0.85, 16, seed + 3), { fill: lin([lighter(near, 0.1), darker(near, 0.3)]) }) +
    each(70, () => halo(chance() * width, chance() * height, 3 + chance() * 6, light, 0.8))
  );
}
