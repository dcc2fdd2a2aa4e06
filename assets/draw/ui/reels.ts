import { type Colour, darker, FRAME, mix, tones } from '../colours.ts';
import { glow, shadow } from '../light.ts';
import { box } from '../shapes.ts';
import { ink, lin, path, rad, type Stop, type Svg } from '../svg.ts';
/** The ground of the reels, in the colours of a machine's theme. */
import type { Theme } from '../theme.ts';

const groundOf = ({ near }: Theme) => darker(near, 0.3);

/** The pale column behind the symbols; its ends lie in the dark, `end` units of each. */
export function reel(theme: Theme, width: number, height: number, end: number): Svg {
  const [middle, edge] = theme.reel;
  const dark = groundOf(theme);
  const [first, last] = [end / height, 1 - end / height];
  const d = box(0, 0, width, height, 7);
  const side = 15 / width;
  return (
    path(d, { fill: lin([mix(edge, dark, 0.55), [edge, first], [middle, 0.5], [edge, last], mix(edge, dark, 0.55)]) }) +
    path(d, {
      fill: lin(
        [
          [dark, 0, 0.3],
          [dark, side, 0],
          [dark, 1 - side, 0],
          [dark, 1, 0.3],
        ],
        [0, 0, 1, 0],
      ),
    })
  );
}

/** Lies over the symbols and bends the column into a drum. */
export function reelShade({ near }: Theme, width: number, height: number, end: number): Svg {
  const dark = darker(near, 0.5);
  const half: readonly (readonly [number, number])[] = [
    [0, 0.55],
    [0.6, 0.08],
    [1, 0],
  ];
  const stop = (at: number, strength: number): Stop => [dark, at, strength];
  return path(box(0, 0, width, height, 7), {
    fill: lin([
      ...half.map(([part, strength]) => stop((part * end) / height, strength)),
      ...half.toReversed().map(([part, strength]) => stop(1 - (part * end) / height, strength)),
    ]),
  });
}

/** A column that burns while everybody waits for its symbol. */
export const reelLight = (width: number, height: number): Svg =>
  path(box(0, 0, width, height, 8), {
    fill: lin(
      [
        ['#ff8a1e', 0, 0.6],
        ['#ffd84a', 0.22, 0],
        ['#ffd84a', 0.78, 0],
        ['#ff8a1e', 1, 0.6],
      ],
      [0, 0, 1, 0],
    ),
    stroke: '#fff3a0',
    'stroke-width': 7,
    filter: glow('#ff8a1e', 12),
  });

/** The ground of a symbol that stays while its reel turns beneath it. */
export const heldCell = (width: number, height: number): Svg =>
  path(box(0, 0, width, height, 9), { fill: rad(['#fffdec', '#ffe9a4', '#ffc65a']) }) +
  path(box(2, 2, width - 4, height - 4, 8), { fill: 'none', stroke: '#fff6c4', 'stroke-width': 3 });

/** Plate for a jackpot's name and amount. */
export const plate = (width: number, height: number, colour: Colour): Svg => {
  const d = box(0, 0, width, height, 14);
  return (
    ink(d, 5, { filter: shadow(4, 4, 0.5) }) +
    path(d, { fill: lin(tones(colour)) }) +
    path(box(3, 3, width - 6, height * 0.34, 10), { fill: '#fff', opacity: 0.28 }) +
    path(d, { fill: 'none', stroke: lin(FRAME), 'stroke-width': 3.5 })
  );
};
