import type { Theme } from '../themes.ts';
import { background } from './background.ts';
import { darker, INK } from './colours.ts';
import { GOLD, label } from './letters.ts';
import { glint, halo, rays, shadow } from './light.ts';
import { box } from './shapes.ts';
import { at, ink, lin, path, type Svg, within } from './svg.ts';
import { type SymbolName, symbols } from './symbols.ts';
import { metalEdge } from './ui/surfaces.ts';

type Size = readonly [width: number, height: number];
export const tileSize: Size = [168, 234];
/** The machine's world is seen from further away. */
const distance = 0.42;

function framed(theme: Theme, [width, height]: Size, ...inside: readonly Svg[]): Svg {
  const d = box(0, 0, width, height, 20);
  const night = darker(theme.near, 0.4);
  return (
    ink(d, 12, { filter: shadow(7, 7, 0.6) }) +
    within(
      d,
      ...inside,
      path(box(0, height * 0.68, width, height * 0.32), {
        fill: lin([
          [night, 0, 0],
          [night, 0.4, 0.9],
          [darker(theme.near, 0.6), 1],
        ]),
      }),
    ) +
    metalEdge(d, 8, theme.frame)
  );
}

/** What the lobby shows of a machine: its best symbol in front of two others, in its world. The name is text. */
export function tile(
  theme: Theme,
  [first, second, third]: readonly [SymbolName, SymbolName, SymbolName],
  seed: number,
  size = tileSize,
): Svg {
  const [width, height] = size;
  const symbol = (name: SymbolName, x: number, y: number, part: number) =>
    at(width * x - (width * part) / 2, height * y - (width * part) / 2, (width * part) / 256, symbols[name]());
  return framed(
    theme,
    size,
    at(0, 0, distance, background({ ...theme, seed }, width / distance, height / distance)),
    halo(width / 2, height * 0.42, width * 0.75, theme.glow, 0.75),
    rays(width / 2, height * 0.42, width * 0.9, 16, '#fff', 0.35),
    symbol(second, 0.25, 0.33, 0.5),
    symbol(third, 0.76, 0.33, 0.5),
    symbol(first, 0.5, 0.47, 0.7),
  );
}

/** A machine that nobody has drawn yet. */
export const secretTile = (theme: Theme): Svg =>
  framed(
    theme,
    tileSize,
    path(box(0, 0, ...tileSize), { fill: lin(['#ff6ac4', '#9a24c8', '#3a0f8e']) }),
    rays(84, 98, 190, 18, '#ffe9a0', 0.6),
    halo(84, 98, 90, '#fff0b0', 0.9),
    label('?', 84, 98, 150, { fill: GOLD, line: INK, lineWidth: 20, rim: ['#ffffff', '#ffd0f4'] }),
    glint(122, 52, 20),
  );
