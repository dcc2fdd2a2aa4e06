import type { Vector2D } from '../../../engine/nodes/values.ts';
import type { Theme } from '../../../framework/look/theme.ts';
import { range } from '../../../runtime/numbers.ts';

export const galaxy: Theme = { light: '#7a3cd8', dark: '#140a44', accent: '#f0508c', glow: '#a8f0ff', arena: 'page' };
export const logo = 'SnlV2/WidgetCustomView/rabbit';

/** On which the wheel's rewards stand. */
export const wheelSectors = 6;

const turns = 2;
/** Of the outermost round, where the way ends. */
const core = 0.24;
const samples = 900;

/** The middles of so many fields on a spiral that runs inwards, evenly along it, from the middle of a box of this size. */
export function spiral(count: number, width: number, height: number): Vector2D[] {
  const points = range(samples).map((i) => {
    const part = i / (samples - 1);
    const radius = (1 - (1 - core) * part) / 2;
    const angle = Math.PI * (0.75 + 2 * turns * part);
    return { x: Math.cos(angle) * radius * width, y: Math.sin(angle) * radius * height };
  });
  const way = [0];
  for (const [i, { x, y }] of points.slice(1).entries()) way.push(way[i]! + Math.hypot(x - points[i]!.x, y - points[i]!.y));
  const end = way.at(-1)!;
  return range(count).map((i) => points[way.findIndex((length) => length >= (end * i) / Math.max(1, count - 1) - 1e-6)]!);
}
