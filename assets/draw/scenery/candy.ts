/*
 * Paints a landscape of sweets by joining SVG strings from back to front: rays, clouds, two ranges
 * of hills, lollipops, canes, a near hill and loose sprinkles. Positions are shares of width and
 * height, but the sweets have fixed sizes. The seed shapes the hills, with offsets that give the
 * ranges different outlines, and also starts the random numbers for the sprinkles, so equal
 * arguments give the same picture.
 */
import { darker, lighter } from '../colours.ts';
import { rays } from '../light.ts';
import { random } from '../random.ts';
import { box, oval } from '../shapes.ts';
import { at, each, group, lin, line, path, round2 as n, type Svg, turn } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, hills } from './land.ts';

/**
 * Six petals start 60 degrees apart. Each spans the rim from 0.25 to 0.75 radians past its start,
 * which is less than the step of about 1.05 and leaves the disc's colour showing between them.
 */
const swirl = Array.from({ length: 6 }, (_, i) => {
  // The parameter turn is an angle in radians and hides the imported function of that name inside
  // this helper.
  const point = (turn: number, r: number) => `${n(Math.cos((i * Math.PI) / 3 + turn) * r)} ${n(Math.sin((i * Math.PI) / 3 + turn) * r)}`;
  return `M0 0Q${point(0.5, 28)} ${point(0.25, 50)}A50 50 0 0 1 ${point(0.75, 50)}Q${point(0.9, 28)} 0 0z`;
}).join('');
const lollipop = (x: number, y: number, scale: number, colour: string): Svg =>
  at(
    x,
    y,
    scale,
    path(box(-5, 0, 10, 150, 5), { fill: lin(['#fff', '#ffe0f0', '#e0a0c8'], [0, 0, 1, 0]) }),
    path(oval(0, 0, 50), { fill: colour }),
    path(swirl, { fill: '#fff', opacity: 0.9 }),
    line(oval(0, 0, 50), darker(colour, 0.15), 4),
    path(oval(-16, -24, 18, 9), { fill: '#fff', opacity: 0.75, transform: 'rotate(-30 -16 -24)' }),
  );
const hook = 'M0 0V-120C0 -170 64 -170 64 -120';

/** Soft hills with lollipops and canes. */
export function candy({ far, mid, near, accent }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  // Three strokes share one path: the widest leaves a rim of 3 on both sides of the white, and the
  // dashes make the stripes. Butt ends matter, because round ones would add 10 to both ends of a
  // dash and close the gap of 16.
  const cane = (x: number, mirrored = false) =>
    group(
      { transform: `translate(${n(x)} ${n(height * 0.92)}) scale(${mirrored ? -1.1 : 1.1} 1.1)` },
      line(hook, darker(near, 0.1), 26),
      line(hook, '#fff', 20),
      line(hook, '#f0306a', 20, { 'stroke-dasharray': '14 16', 'stroke-linecap': 'butt' }),
    );
  const sprinkle = () => {
    const [x, y] = [chance() * width, height * (0.8 + chance() * 0.2)];
    return turn(
      chance() * 180,
      x,
      y,
      path(box(x, y, 12, 4, 2), { fill: ['#fff', '#ffe45a', '#6ae0ff', accent][Math.floor(chance() * 4)], opacity: 0.85 }),
    );
  };
  return (
    rays(width / 2, height * 0.75, Math.max(width, height) * 0.75, 20, '#fff', 0.4) +
    cloud(width * 0.14, height * 0.16, 1.5, '#fff', 0.85) +
    cloud(width * 0.42, height * 0.1, 1.1, '#fff', 0.85) +
    cloud(width * 0.7, height * 0.2, 1.3, '#fff', 0.85) +
    cloud(width * 0.92, height * 0.12, 1.6, '#fff', 0.85) +
    path(hills(width, height, height * 0.62, 50, seed), { fill: lin([lighter(far, 0.45), far]) }) +
    path(hills(width, height, height * 0.73, 40, seed + 1), { fill: lin([lighter(mid, 0.35), mid]) }) +
    lollipop(width * 0.08, height * 0.56, 1.5, '#ff5a9c') +
    lollipop(width * 0.165, height * 0.68, 1, '#ffb02e') +
    lollipop(width * 0.93, height * 0.54, 1.6, '#8a5cff') +
    lollipop(width * 0.85, height * 0.68, 1, '#2ec8a8') +
    cane(width * 0.2) +
    cane(width * 0.8, true) +
    path(hills(width, height, height * 0.87, 26, seed + 4), { fill: lin([lighter(near, 0.35), near]) }) +
    each(120, sprinkle)
  );
}
