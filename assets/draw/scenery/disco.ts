/*
 * Builds a dance hall from light beams, mirror balls, loudspeakers and a tiled floor that widens
 * towards the viewer. Tiles and facets take their place and colour from their index, so they stay
 * fixed, while the small sparks use random picks. The beams precede the floor in the returned
 * list, which therefore covers their lower ends.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { each, lin, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { festive } from './things.ts';

/** A floor of light under mirror balls, between loudspeakers as high as the wall. */
export const disco = paintedRoom((p) => {
  const { panel, accent, glow } = p.theme;
  const beam = (degrees: number, colour: string) =>
    `<g transform="rotate(${degrees})">${path('M-8 0H8L90 760H-90z', {
      fill: lin([
        [colour, 0, 0.6],
        [colour, 1, 0],
      ]),
    })}</g>`;
  const ball =
    p.stroke('M0 -400V-60', '#c8c8e0', 4) +
    halo(0, 0, 170, '#ffffff', 0.6) +
    p.shaded(oval(0, 0, 62), '#b8c4e8') +
    each(60, (i) => {
      // Sixty facets form six rows of ten, counted from the centre: i = 0 gives across -4.5 and
      // down -2.5.
      const [across, down] = [(i % 10) - 4.5, Math.floor(i / 10) - 2.5];
      // Rows narrow towards the poles, to about 35 at down 2.5 against 59 at 0.5. The lower limit
      // of 0 keeps the root valid should a row lie beyond 3.1. The sine on the next line crowds
      // the facets at the sides, as on a sphere.
      const wide = Math.sqrt(Math.max(0, 1 - (down / 3.1) ** 2)) * 60;
      return path(box(Math.sin(across / 3.2) * wide - 4, down * 19 - 7, 9, 14, 2), {
        fill: ['#ffffff', glow, accent, '#8ce0ff'][(i * 7) % 4],
        opacity: 0.35 + ((i * 5) % 6) * 0.1,
      });
    });
  const speaker =
    p.shaded(box(-66, -380, 132, 386, 12), '#2c2048') +
    [-300, -178, -62]
      .map(
        (y, i) =>
          p.shaded(oval(0, y, i ? 50 : 34), '#504078') +
          p.flat(oval(0, y, i ? 38 : 24), '#140a24') +
          p.shaded(oval(0, y, i ? 15 : 10), accent),
      )
      .join('') +
    p.stroke(box(-58, -372, 116, 370, 8), glow, 3);
  // The lower edge is worked out with the next row's formula, so rows join: row 0 has y 0 and
  // width 60, row 1 has y 27 and width 82, and row 0 ends at 24, leaving a seam of 3. Change both
  // formulas together.
  const tile = (row: number) => {
    const [y, wide] = [row * row * 7 + row * 20, 60 + row * 22];
    return each(29, (i) => {
      // Subtracting 14.5 from the left edges centres the 29 tiles, which then span -14.5 to 14.5
      // widths.
      const x = (i - 14.5) * wide;
      const next = (i - 14.5) * (wide + 22);
      const below = (row + 1) ** 2 * 7 + (row + 1) * 20;
      return path(`M${x} ${y}h${wide - 4}L${next + wide + 18} ${below - 3}H${next}z`, {
        fill: lin([lighter(festive[(i * 3 + row * 2) % 5]!, 0.35), festive[(i * 3 + row * 2) % 5]!]),
        opacity: (i + row) % 3 ? 0.85 : 0.4,
      });
    });
  };
  return [
    p.shaded(p.strip(0, 0.74), mix('#3c1c78', panel[0], 0.4)),
    p.row(0, 110, 1, (i) => p.flat(box(-50, 0, 100, 2400), i % 2 ? '#ffffff' : darker(panel[1], 0.2), 0, 0.12)),
    [-62, -36, -12, 14, 38, 60].map((degrees, i) => p.put(0.5, 0, 1, beam(degrees, festive[i % 5]!))).join(''),
    p.flat(p.strip(0.73), darker(panel[1], 0.5)),
    p.put(0.5, 0.735, 1, each(8, tile)),
    p.show(0.065, 0.79, 1, speaker),
    p.show(0.935, 0.79, -1, speaker),
    p.show(0.17, 0.26, 1.1, ball),
    p.show(0.83, 0.34, 0.9, ball),
    p.show(0.5, 0.2, 1, ball),
    p.strew(60, 0.05, 0.72, () => halo(0, 0, 16, p.pick(['#ffffff', glow, accent]), 0.8)),
    p.show(0.235, 0.82, 0.8, speaker),
    p.show(0.765, 0.82, -0.8, speaker),
  ];
});
