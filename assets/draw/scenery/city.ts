/*
 * Paints a skyline over water by joining strings from back to front: stars, moon, clouds, a far
 * and a near row of towers with a glow behind each, then the water and its reflections. One random
 * sequence runs through towers and glitter in call order. Since lit windows use more numbers than
 * dark ones, a change to one tower alters everything drawn from chance after it.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo } from '../light.ts';
import { random } from '../random.ts';
import { box, oval } from '../shapes.ts';
import { each, lin, path, rad, round2 as n, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, stars } from './land.ts';

/** Towers with lit windows by the water, under a low moon. */
export function city(theme: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  const shore = height * 0.74;
  const { sky, far, mid, near, light, accent, glow } = theme;

  // A first draw picks the roof: above 0.66 a mast with a lamp, above 0.4 a low block, otherwise
  // flat. The body goes 6 below the shore, and the water painted later hides that strip.
  const tower = (x: number, wide: number, high: number, fill: string, lamps: number): Svg => {
    const y = shore - high;
    const roof = chance();
    const mast = `M${n(x + wide / 2 - 1.5)} ${n(y)}v${n(-high * 0.16)}h3v${n(high * 0.16)}z`;
    let windows = '';
    for (let wy = y + 10; wy < shore - 8; wy += 13)
      for (let wx = x + 7; wx < x + wide - 9; wx += 11)
        if (chance() > 0.5)
          windows += path(box(wx, wy, 5, 7), { fill: chance() > 0.8 ? accent : light, opacity: lamps * (0.35 + chance() * 0.65) });
    return (
      path(box(x, y, wide, high + 6, 2), { fill: lin([lighter(fill, 0.1), fill, mix(fill, sky[2], 0.22)]) }) +
      (roof > 0.66
        ? path(mast, { fill }) +
          path(oval(x + wide / 2, y - high * 0.16, 2.6), { fill: accent }) +
          halo(x + wide / 2, y - high * 0.16, 12, accent)
        : roof > 0.4
          ? path(box(x + wide * 0.2, y - 12, wide * 0.6, 14, 2), { fill })
          : '') +
      windows
    );
  };
  // Towers start left of the picture and go on past its right edge so that no gap shows there. The
  // width is 0.7 to 1.5 of the step, and the power of 1.4 makes low towers more frequent than high
  // ones.
  const towers = (fill: string, low: number, high: number, step: number, lamps: number): Svg => {
    let row = '';
    for (let x = -20; x < width + 20;) {
      const wide = step * (0.7 + chance() * 0.8);
      row += tower(x, wide, low + (high - low) * chance() ** 1.4, fill, lamps);
      x += wide + 1;
    }
    return row;
  };
  const glitter = () => {
    // The power of 1.5 gathers reflections near the shore, where they are also thinner and
    // shorter. With a shore at 740, a height of 1000 and a draw of 0.25, y is 776.5 and nearness
    // about 0.14.
    const y = shore + 4 + (height - shore) * chance() ** 1.5;
    const nearness = (y - shore) / (height - shore);
    return path(box(chance() * width, y, 16 + 60 * nearness * chance(), 1.2 + 2.6 * nearness, 2), {
      fill: [light, accent, glow, '#7ad7ff'][Math.floor(chance() * 4)],
      opacity: 0.22 + chance() * 0.4,
    });
  };
  const moon = Math.min(height, width * 1.2) * 0.075;
  return (
    stars(width, height * 0.45, 150, seed + 1, theme.night) +
    halo(width * 0.8, height * 0.2, moon * 4.5, '#fff0c8', 0.75) +
    path(oval(width * 0.8, height * 0.2, moon), { fill: rad(['#ffffff', '#ffeeb8', '#ffd98a'], [0.4, 0.35, 0.7]) }) +
    cloud(width * 0.68, height * 0.27, 1.3, lighter(sky[2], 0.3), 0.35) +
    cloud(width * 0.16, height * 0.2, 1.6, lighter(sky[2], 0.2), 0.25) +
    halo(width / 2, shore, width * 0.6, sky[3], 0.75, height * 0.3) +
    towers(far, height * 0.1, height * 0.4, 52, 0.4) +
    halo(width / 2, shore, width * 0.6, accent, 0.35, height * 0.16) +
    towers(mid, height * 0.08, height * 0.3, 66, 0.9) +
    path(box(0, shore, width, height - shore), { fill: lin([mix(sky[2], near, 0.35), near, darker(near, 0.4)]) }) +
    each(150, glitter)
  );
}
