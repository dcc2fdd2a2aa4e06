/*
 * Composes the scene directly as SVG from a theme, a size and a seed. Stars and aurora lie behind
 * two jagged ranges, then come snowfields, pines, ice shards and falling flakes, each painted over
 * what precedes it. The ranges and hills get their own seeds, so changing the number of points in
 * one does not reshape the others.
 */
import { darker, lighter } from '../colours.ts';
import { blur } from '../light.ts';
import { random } from '../random.ts';
import { oval, type Point, poly } from '../shapes.ts';
import { at, each, group, lin, line, path, round2 as n, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { hills, stars } from './land.ts';

/**
 * The origin is the middle of the base, so a shard tilts about its foot and not its centre.
 */
const shard = (x: number, y: number, scale: number, degrees: number): Svg =>
  group(
    { transform: `translate(${n(x)} ${n(y)}) rotate(${degrees}) scale(${scale})` },
    path('M-24 0L-16 -110L4 -150L22 -100L28 0z', { fill: lin(['#ffffff', '#9fe2ff', '#3f8fe0']) }),
    path('M4 -150L22 -100L28 0L6 0z', { fill: '#1f62c0', opacity: 0.4 }),
    line('M-10 -96L-14 -10', '#fff', 3, { opacity: 0.9 }),
  );

/** Snowy peaks under northern lights. */
export function ice({ far, mid, near, accent, night }: Theme, width: number, height: number, seed: number): Svg {
  const range = (y: number, swing: number, order: number, colour: string, steps: number) => {
    const chance = random(order);
    // Odd points are peaks and even ones valleys. The shift stays within a quarter step either
    // way, so neighbours cannot swap places and the outline never folds back. Peaks rise by at
    // least 0.55 of the swing, valleys by at most 0.15.
    const points = Array.from({ length: steps + 1 }, (_, i): Point => [
      (width * (i + (chance() - 0.5) * 0.5)) / steps,
      y - (i % 2 ? swing * (0.55 + chance() * 0.45) : swing * chance() * 0.15),
    ]);
    const snow = points
      .filter((_, i) => i % 2)
      .map(([x, top]) => {
        const high = y - top;
        // Offsets are parts of the peak's height, so tall peaks get larger caps. At a height of
        // 200 the second point lies 60 to the right and 92 below the top.
        const melting: readonly Point[] = [
          [0, 0],
          [0.3, 0.46],
          [0.08, 0.36],
          [-0.06, 0.5],
          [-0.24, 0.4],
        ];
        return path(poly(melting.map(([dx, dy]): Point => [x + high * dx, top + high * dy])), { fill: '#fff', opacity: 0.85 });
      });
    return path(poly([[-20, height], ...points, [width + 20, height]]), { fill: lin([lighter(colour, 0.3), colour]) }) + snow.join('');
  };
  // A ribbon between two wavy edges, opaque in the middle and clear at both rims. It runs 40 past
  // each side so that its blurred ends stay out of sight.
  const aurora = (y: number, colour: string, deep: number) => {
    const x = (part: number) => n(width * part);
    const d =
      `M-40 ${n(y)}C${x(0.25)} ${n(y - 90)} ${x(0.45)} ${n(y + 70)} ${x(0.7)} ${n(y - 30)}S${x(0.95)} ${n(y - 70)} ${n(width + 40)} ${n(y - 20)}` +
      `L${n(width + 40)} ${n(y + deep)}C${x(0.8)} ${n(y + deep * 0.6)} ${x(0.5)} ${n(y + deep * 1.5)} ${x(0.3)} ${n(y + deep * 0.7)}S${x(0.1)} ${n(y + deep)} -40 ${n(y + deep)}z`;
    return path(d, {
      fill: lin([
        [colour, 0, 0],
        [colour, 0.4, 0.7],
        [colour, 1, 0],
      ]),
      filter: blur(10),
    });
  };
  // The index varies the row and the size: i = 4 stands at 0.86 of the height with scale 1.25, i =
  // 5 at 0.91 with 1.5.
  const pine = (x: number, i: number) =>
    at(
      width * x,
      height * (0.86 + (i % 2) * 0.05),
      1 + (i % 3) * 0.25,
      path('M0 -150L34 -94H20L48 -48H30L60 0H-60L-30 -48H-48L-20 -94H-34z', { fill: lin([lighter(near, 0.1), darker(near, 0.35)]) }),
      path('M0 -150L34 -94C16 -104 -16 -104 -34 -94zM-20 -82L48 -48C20 -60 -20 -60 -48 -48zM-30 -36L60 0C30 -14 -30 -14 -60 0z', {
        fill: '#fff',
        opacity: 0.85,
      }),
    );
  const chance = random(seed);
  // Stars reach full strength at a night of 0.5, while the aurora appears only above 0.4.
  return (
    stars(width, height * 0.5, 160, seed, Math.min(1, 2 * night)) +
    (night > 0.4 ? aurora(height * 0.16, '#5affc8', 150) + aurora(height * 0.26, accent, 120) : '') +
    range(height * 0.72, height * 0.42, seed + 1, far, 9) +
    range(height * 0.8, height * 0.3, seed + 3, mid, 12) +
    path(hills(width, height, height * 0.82, 18, seed), { fill: lin(['#f4fcff', '#a8d4f4']) }) +
    [0.04, 0.11, 0.17, 0.84, 0.9, 0.97].map(pine).join('') +
    path(hills(width, height, height * 0.92, 14, seed + 6), { fill: lin(['#ffffff', '#8cc4ee']) }) +
    shard(width * 0.02, height * 1.01, 1.2, -12) +
    shard(width * 0.06, height * 1.01, 0.9, 8) +
    shard(width * 0.94, height * 1.01, 0.9, -8) +
    shard(width * 0.985, height * 1.01, 1.3, 10) +
    each(90, () => path(oval(chance() * width, chance() * height, 1 + chance() * 3), { fill: '#fff', opacity: 0.4 + chance() * 0.5 }))
  );
}
