/*
 * Composes the night harbour and the row of treasures as SVG strings. Later parts of a string
 * cover earlier ones, so the light comes before the logo and each halo before its treasure.
 * Callers choose size and place, and both pictures are laid out around a centre.
 */
import { background } from '../draw/background.ts';
import { halo, rays } from '../draw/light.ts';
import { logo } from '../draw/logo.ts';
import { at, type Svg, turn } from '../draw/svg.ts';
import { type SymbolName, symbols } from '../draw/symbols.ts';
import { harbourAtNight } from '../draw/theme.ts';
import { heaps } from '../draw/treasure.ts';

/** The harbour at night with the game's name, as the loading and login screens show it. */
export function harbour(width: number, height: number, logoWidth: number, logoY: number): Svg {
  const cx = width / 2;
  // The light's centre lies 150 units down a logo drawn 800 wide: width 860 at 69 gives 230.25.
  const middle = logoY + logoWidth * 0.1875;
  return (
    background(harbourAtNight, width, height) +
    rays(cx, middle, 650, 24, '#ffd0f4', 0.25) +
    halo(cx, middle, 550, '#ff7ad9', 0.35) +
    at(cx - logoWidth / 2, logoY, logoWidth / 800, logo())
  );
}

const treasures: readonly (readonly [SymbolName | undefined, x: number, size: number, degrees: number])[] = [
  ['bell', -334, 124, -10],
  ['seven', -188, 124, -6],
  [undefined, 0, 220, 0],
  ['cherry', 188, 124, 6],
  ['diamond', 334, 124, 10],
];
/** The row of treasures on the loading screen. */
export const treasureRow = (cx: number, y: number, scale: number): Svg =>
  treasures
    .map(([name, x, size, degrees]) => {
      const px = cx + x * scale;
      // Symbols are drawn 256 units wide, so size 124 at scale 1 shrinks them to 0.484.
      const own = (size * scale) / 256;
      const thing = name ? symbols[name]() : heaps[4]!();
      return halo(px, y, 100 * scale, '#ffd0f4', 0.5) + turn(degrees, px, y, at(px - 128 * own, y - (name ? 128 : 100) * own, own, thing));
    })
    .join('');
