import type { Theme } from '../themes.ts';
import { background } from './background.ts';
import { darker } from './colours.ts';
import { halo, rays, shadow } from './light.ts';
import { box } from './shapes.ts';
import { at, ink, lin, path, type Svg, within } from './svg.ts';
import { type SymbolName, symbols } from './symbols.ts';
import { metalEdge } from './ui/surfaces.ts';

export const tileSize = [168, 234] as const;
/** The machine's world is seen from further away. */
const distance = 0.42;

/** What the lobby shows of a machine: its best symbol in front of two others, in its world. The name is text. */
export function tile(theme: Theme, [first, second, third]: readonly [SymbolName, SymbolName, SymbolName], seed: number): Svg {
  const [width, height] = tileSize;
  const d = box(0, 0, width, height, 20);
  const symbol = (name: SymbolName, x: number, y: number, size: number) =>
    at(width * x - size / 2, height * y - size / 2, size / 256, symbols[name]());
  const night = darker(theme.near, 0.4);
  return (
    ink(d, 12, { filter: shadow(7, 7, 0.6) }) +
    within(
      d,
      at(0, 0, distance, background({ ...theme, seed }, width / distance, height / distance)),
      halo(width / 2, height * 0.42, width * 0.75, theme.glow, 0.75),
      rays(width / 2, height * 0.42, width * 0.9, 16, '#fff', 0.35),
      symbol(second, 0.24, 0.36, width * 0.5),
      symbol(third, 0.77, 0.36, width * 0.5),
      symbol(first, 0.5, 0.46, width * 0.74),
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
