/** Pictures that a page shows by itself, before the game is there: `/assets/images/<name>.webp`. */
import { background } from './draw/background.ts';
import { halo, rays } from './draw/light.ts';
import { logo } from './draw/logo.ts';
import { at, type Svg, turn } from './draw/svg.ts';
import { type SymbolName, symbols } from './draw/symbols.ts';
import { heaps } from './draw/treasure.ts';
import { drawing, type Drawings } from './package.ts';
import { themes } from './themes.ts';

const treasures: readonly (readonly [SymbolName | undefined, x: number, size: number, degrees: number])[] = [
  ['bell', -334, 124, -10],
  ['seven', -188, 124, -6],
  [undefined, 0, 220, 0],
  ['cherry', 188, 124, 6],
  ['diamond', 334, 124, 10],
];

/** The loading screen in the moment before it begins to move. */
function splash(width: number, height: number, logoWidth: number, logoY: number, treasureY: number, scale: number): Svg {
  const cx = width / 2;
  const middle = logoY + logoWidth * 0.1875;
  return (
    background(themes[0]!, width, height) +
    rays(cx, middle, 650, 24, '#ffd0f4', 0.25) +
    halo(cx, middle, 550, '#ff7ad9', 0.35) +
    at(cx - logoWidth / 2, logoY, logoWidth / 800, logo()) +
    treasures
      .map(([name, x, size, degrees]) => {
        const [px, py] = [cx + x * scale, treasureY];
        const own = (size * scale) / 256;
        const thing = name ? symbols[name]() : heaps[4]!();
        return (
          halo(px, py, 100 * scale, '#ffd0f4', 0.5) + turn(degrees, px, py, at(px - 128 * own, py - (name ? 128 : 100) * own, own, thing))
        );
      })
      .join('')
  );
}

export const stills: Drawings = {
  icon: drawing(64, 64, () => at(0, 0, 0.25, symbols.seven())),
  splash: drawing(1600, 720, () => splash(1600, 720, 860, 69, 491, 1), { over: 0 }),
  'splash-upright': drawing(720, 1600, () => splash(720, 1600, 670, 230, 1180, 0.86), { over: 0 }),
};
