/** What several scenes are made of. */

import { lighter, mix, multiply } from '../colours.ts';
import { glint } from '../light.ts';
import { random } from '../random.ts';
import { oval, type Point } from '../shapes.ts';
import { at, each, lin, path, round2 as n, type Svg } from '../svg.ts';
import type { Light } from '../theme.ts';

/** A natural colour as it looks in this light. `distance` runs from 0 to 1, where the haze has nearly swallowed it. */
export function lit({ night, sky, panel }: Light, colour: string, distance = 0): string {
  const shade = mix(sky[1], panel[1], 0.4);
  const inShade = mix(multiply(colour, lighter(shade, 0.55)), shade, 0.24);
  return mix(mix(colour, inShade, Math.min(1, night * 1.1)), mix(sky[1], sky[2], 0.55), distance * 0.62);
}

/** A soft ridge across the picture, filled down to its lower edge. */
export function hills(width: number, height: number, y: number, swing: number, seed: number, steps = 7): string {
  const chance = random(seed);
  const points = Array.from({ length: steps + 1 }, (_, i): Point => [(width * i) / steps, y + (chance() - 0.5) * 2 * swing]);
  const curves = points.slice(1).map(([x, py], i) => {
    const middle = (points[i]![0] + x) / 2;
    return `C${n(middle)} ${n(points[i]![1])} ${n(middle)} ${n(py)} ${n(x)} ${n(py)}`;
  });
  return `M0 ${n(height)}L0 ${n(points[0]![1])}${curves.join('')}L${n(width)} ${n(height)}z`;
}

export function stars(width: number, height: number, count: number, seed: number, strength = 0.9): Svg {
  const chance = random(seed);
  return each(count, () => {
    const [x, y, size] = [chance() * width, chance() * height, chance()];
    return size > 0.93
      ? glint(x, y, 9, strength)
      : path(oval(x, y, 0.7 + size * 1.3), { fill: '#fff', opacity: strength * (0.3 + size * 0.6) });
  });
}

/** It fades towards its flat lower side. */
export const cloud = (x: number, y: number, scale: number, fill: string, opacity: number): Svg =>
  at(
    x,
    y,
    scale,
    path('M-90 20C-112 20 -112 -12 -84 -12C-82 -42 -40 -48 -28 -28C-14 -58 40 -52 42 -20C62 -34 92 -20 84 0C108 0 106 20 88 20z', {
      fill: lin([
        [fill, 0, opacity],
        [fill, 0.55, opacity * 0.85],
        [fill, 1, 0],
      ]),
    }),
  );
