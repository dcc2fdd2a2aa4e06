/**
 * What things stand on. Everything of the interface is drawn from 0, 0 to its own size; shadows and outlines stand over.
 * `theme` gives panel and metal their colours; without one they are the house's.
 */

import { COLOURS, darker, type DeepTones, FRAME, INK, lighter, type Metal, mix, PANEL } from '../colours.ts';
import { GOLD } from '../letters.ts';
import { blur, shadow } from '../light.ts';
import { box, poly } from '../shapes.ts';
import { group, ink, lin, line, path, rad, type Svg, within } from '../svg.ts';

export interface Surface {
  readonly panel?: readonly [light: string, dark: string];
  readonly frame?: Metal;
}

/** Dark inset for numbers and captions. */
export const field = (width: number, height: number, corner = height / 2, strength = 0.62): Svg =>
  path(box(0, 0, width, height, corner), {
    fill: lin([
      ['#07021a', 0, strength + 0.2],
      ['#1c0a42', 1, strength],
    ]),
    stroke: '#fff',
    'stroke-opacity': 0.16,
    'stroke-width': 1.5,
  }) + path(box(3, 2, width - 6, height * 0.4, corner), { fill: '#000', opacity: 0.22 });

/** Band of metal along an outline, between two dark lines. */
export const metalEdge = (d: string, width: number, frame = FRAME): Svg =>
  line(d, INK, width + 7) + line(d, lin(frame, [0, 0, 0.25, 1]), width) + line(d, frame[0], width * 0.22, { opacity: 0.75 });

export function panel(
  width: number,
  height: number,
  { panel: [light, dark] = PANEL, frame = FRAME }: Surface = {},
  corner = 20,
  edge = 4,
): Svg {
  const d = box(0, 0, width, height, corner);
  return (
    ink(d, 0, { filter: shadow(6, 7, 0.5) }) +
    path(d, { fill: lin([lighter(light, 0.08), light, dark]) }) +
    path(box(5, 5, width - 10, height * 0.32, corner - 4), {
      fill: lin([
        ['#fff', 0, 0.2],
        ['#fff', 1, 0],
      ]),
    }) +
    metalEdge(d, edge, frame)
  );
}

/** Frame and ground of a popup. `edge`: 13 for metal, 20 when it carries bulbs. */
export function popup(width: number, height: number, { panel: [light, dark] = PANEL, frame = FRAME }: Surface = {}, edge = 13): Svg {
  const d = box(0, 0, width, height, 34);
  return (
    ink(d, 24, { filter: shadow(14, 18, 0.7) }) +
    path(d, { fill: rad([lighter(light, 0.2), light, [mix(light, dark, 0.7), 0.62], dark], [0.5, 0.2, 0.9]) }) +
    within(d, line(d, '#0a0220', 26, { opacity: 0.45, filter: blur(7, 0.1) })) +
    metalEdge(d, edge, frame)
  );
}

/** Ribbon with folded tails, 78 wide on each side, for the title of a popup. */
export function ribbon(width: number, height: number, [light, full, dark, deep]: DeepTones = COLOURS.red): Svg {
  const [left, right] = [44, width - 44];
  const tail = (x: number, side: number) =>
    path(
      poly([
        [x - side * 34, 14],
        [x + side * 44, 14],
        [x + side * 22, 14 + height / 2],
        [x + side * 44, 14 + height],
        [x - side * 34, 14 + height],
      ]),
      { fill: lin([dark, deep]), stroke: INK, 'stroke-width': 5, 'stroke-linejoin': 'round' },
    ) +
    path(
      poly([
        [x, height],
        [x - side * 34, height + 14],
        [x - side * 34, height],
      ]),
      {
        fill: darker(deep, 0.5),
        stroke: INK,
        'stroke-width': 4,
        'stroke-linejoin': 'round',
      },
    );
  const band = box(left, 0, right - left, height, 8);
  return (
    group({ filter: shadow(6, 5, 0.5) }, tail(left, -1), tail(right, 1)) +
    ink(band, 9) +
    path(band, { fill: lin([light, full, [full, 0.55], dark]) }) +
    path(box(left + 4, 4, right - left - 8, height * 0.4, 6), {
      fill: lin([
        ['#fff', 0, 0.42],
        ['#fff', 1, 0.06],
      ]),
    }) +
    line(box(left + 2, 7, right - left - 4, height - 14, 3), lin(GOLD), 2.5)
  );
}

/** Bar along an edge of the screen, its metal line on the side towards the middle. */
export function bar(
  width: number,
  height: number,
  { panel: [light, dark] = PANEL, frame = FRAME }: Surface = {},
  metal: 'above' | 'below' = 'below',
): Svg {
  const [thick, down] = metal === 'below' ? [5, 4] : [4, -4];
  const y = metal === 'below' ? height - 5 : 0;
  return (
    ink(box(0, 0, width, height), 0, { filter: shadow(down, 7, 0.6) }) +
    path(box(0, 0, width, height), { fill: lin([lighter(light, 0.1), light, darker(dark, 0.22)]) }) +
    (metal === 'below'
      ? path(box(0, 0, width, height * 0.4), { fill: '#fff', opacity: 0.1 }) + ink(box(0, height, width, 2))
      : ink(box(0, -3, width, 3))) +
    path(box(0, y, width, thick), { fill: lin([frame[0], frame[1], frame[3]]) })
  );
}
