/** What only the lobby has. */

import { FRAME, INK } from '../colours.ts';
import { blur, halo, rays, shadow } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { ink, lin, line, path, type Svg, within } from '../svg.ts';
import { metalEdge } from './surfaces.ts';

/** Ground of the posters. Its light comes from `x`, `y`, where the heroes stand. */
export function banner(
  width: number,
  height: number,
  x: number,
  y: number,
  tones: readonly string[] = ['#ff5cb8', '#c41c9c', '#4a0c7a'],
): Svg {
  const d = box(4, 4, width - 8, height - 8, 24);
  return (
    line(d, '#0a0216', 30, { opacity: 0.7, filter: blur(7, 0.2) }) +
    path(d, { fill: lin(tones) }) +
    within(d, rays(x, y, Math.max(width, height) * 0.7, 20, '#ffe9a0', 0.75), halo(x, y, 190, '#fff6c8', 1)) +
    metalEdge(d, 9)
  );
}

/** Carries the jackpot of a machine: dark, so that gold digits shine on it. */
export function plaque(width: number, height: number, tones: readonly string[]): Svg {
  const d = box(0, 0, width, height, height / 2);
  return (
    ink(d, 7, { filter: shadow(3, 3, 0.5) }) +
    path(d, { fill: lin(tones) }) +
    within(d, path(box(0, 0, width, height * 0.42), { fill: '#fff', opacity: 0.14 })) +
    line(d, lin(FRAME.slice(0, 3)), height * 0.09)
  );
}

/** Tells which of the posters is seen. */
export const dot = (isOn: boolean): Svg =>
  path(oval(7, 7, 7), { fill: INK }) + path(oval(7, 7, 5), { fill: isOn ? lin(['#fff6b8', '#ffb91f']) : '#8a6ad0' });
