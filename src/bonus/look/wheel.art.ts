/** Wheels of bonus games, 600 wide. The first sector's middle is at the top. */

import { FRAME, INK, lighter, type Metal, type Tones } from '../../../assets/draw/colours.ts';
import { shadow } from '../../../assets/draw/light.ts';
import { oval, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, ink, lin, line, path, rad, round2 as n, type Svg, turn } from '../../../assets/draw/svg.ts';
import { metalEdge } from '../../../assets/draw/ui/surfaces.ts';

export const middle = 300;

/** A piece of a ring round the middle, as wide as one of so many sectors. */
export function sector(count: number, outer = 282, inner = 0): string {
  const corner = (radius: number, side: number) => {
    const angle = (side / count) * Math.PI;
    return `${n(middle + radius * Math.sin(angle))} ${n(middle - radius * Math.cos(angle))}`;
  };
  return `M${corner(outer, -1)}A${outer} ${outer} 0 0 1 ${corner(outer, 1)}L${corner(inner, 1)}${inner ? `A${inner} ${inner} 0 0 0 ${corner(inner, -1)}` : ''}z`;
}

export interface DiscLook {
  /** Between the sectors. */
  readonly seam?: string;
  readonly outer?: number;
  /** Drawn onto each sector, which points up. */
  readonly on?: (i: number) => Svg;
}
/** One sector for each of the colours. */
export const disc = (colours: readonly Tones[], { seam = '#ffe9a0', outer = 282, on = () => '' }: DiscLook = {}): Svg =>
  path(oval(middle, middle, outer), { fill: INK }) +
  each(colours.length, (i) => {
    const [light, full, dark] = colours[i]!;
    const d = sector(colours.length, outer);
    return turn(
      (360 * i) / colours.length,
      middle,
      middle,
      path(d, { fill: lin([lighter(full, 0.12), full, dark]) }) +
        path(sector(colours.length, outer, outer - 16), { fill: light, opacity: 0.5 }) +
        line(d, seam, 4) +
        on(i),
    );
  }) +
  path(oval(middle, middle, outer), {
    fill: rad([
      ['#fff', 0, 0.25],
      ['#fff', 0.5, 0],
      ['#000', 0.9, 0],
      ['#000', 1, 0.4],
    ]),
  });

/** Round the disc, with something at each of so many places. */
export const rim = (metal: Metal = FRAME, count = 0, on: (x: number, y: number, i: number) => Svg = () => '', width = 26): Svg =>
  metalEdge(oval(middle, middle, 287), width, metal) +
  ring(middle, middle, count, 287)
    .map(([x, y], i) => on(x, y, i))
    .join('');

export const lamp =
  (...colours: readonly string[]) =>
  (x: number, y: number, i: number): Svg =>
    ink(oval(x, y, 8.5), 4) + path(oval(x, y, 7.5), { fill: rad(['#fff', colours[i % colours.length]!], [0.36, 0.3, 0.8]) });

/** The light on the sector that has won. */
export const beam = (count: number): Svg =>
  path(sector(count), {
    fill: lin([
      ['#fffbd0', 0, 0.9],
      ['#ffe25a', 0.6, 0.45],
      ['#ffe25a', 1, 0.1],
    ]),
  }) + line(sector(count, 276), '#fff6b8', 6);

/** Hangs over the rim and turns round its upper end. 80 × 110. */
export const pointer = (body: Tones, jewel: Tones): Svg =>
  solid(
    [
      { d: 'M12 30C12 2 68 2 68 30L40 106z', c: body, soft: 5 },
      { d: oval(40, 30, 13), c: jewel, round: true, seam: 5, soft: 2 },
    ],
    { line: 10 },
  );

/** The knob in the middle, 180 wide, before something is laid onto it. */
export const hub = (metal: Metal, face: Tones): Svg =>
  ink(oval(90, 90, 82), 8, { filter: shadow(6, 8, 0.6) }) +
  path(oval(90, 90, 82), { fill: lin(metal) }) +
  path(oval(90, 90, 66), { fill: rad(face, [0.4, 0.3, 0.8]), stroke: metal[3], 'stroke-width': 3 });
