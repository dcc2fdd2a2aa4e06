/*
 * Composes a race track from a crowd stand, a gantry, tyre walls, kerbs and cars, each drawn about
 * its own origin and then placed in a list from back to front. Patterns such as checks, kerbs and
 * tyre colours follow from the index, while the spectators' colours are picked at random as the
 * stand is built.
 */
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

/** The last bend before the flag: kerbs, a gantry with its lamps, a stand, and tyres along the track. */
export const circuit = painted((p) => {
  const { panel, accent } = p.theme;
  const fan = () =>
    p.flat(box(-8, -8, 16, 18, 6), p.pick(festive), 0.1) + p.flat(oval(0, -13, 5.5), p.pick(['#ffd0a8', '#d8986c', '#8c5838']), 0.1);
  // Spectators rise by 3 for each seat to the right, and the flagpoles by 17 for each 90, close to
  // the roof's slope of 80 over 412.
  const stand =
    p.shaded('M-190 4V-120L190 -190V4z', panel[0], 0.1) +
    each(4, (i) => each(13, (x) => at(x * 28 - 168, -16 - i * 30 - x * 3, 1, fan()))) +
    p.shaded('M-206 -196L206 -276L206 -254L-206 -176z', '#ffffff') +
    p.stroke('M-180 -176V0M180 -250V0', '#a0a8c0', 7) +
    each(
      5,
      (i) =>
        p.stroke(`M${i * 90 - 180} ${-200 - i * 17}v-44`, '#a0a8c0', 4) +
        p.shaded(`M${i * 90 - 178} ${-244 - i * 17}h38l-9 12l9 12h-38z`, festive[i]!),
    );
  // The board's second row of squares, from i = 7, moves right by 20 to make a chequer: i = 1
  // starts at x 20 and i = 8 at x 40. The first four lamps are red and the fifth green.
  const gantry =
    p.stroke('M0 0V-330', '#c8d0e4', 14) +
    p.shaded(box(-30, -356, 300, 66, 8), '#302c48') +
    each(14, (i) => p.flat(box((i % 7) * 40 - 20 + (i > 6 ? 20 : 0), i > 6 ? -324 : -344, 20, 20), '#ffffff')) +
    each(5, (i) => p.lamp(oval(i * 48 + 22, -272, 14), i * 48 + 22, -272, 44, i < 4 ? '#ff3c34' : '#4ae060')) +
    p.shaded(box(-6, -290, 262, 8, 2), '#302c48');
  // One block in three is red, and adding the row to the index shifts it a column per layer, so
  // the red runs diagonally.
  const tyres = (i: number) =>
    each(
      3,
      (row) =>
        p.shaded(box(-27, -24 - row * 20, 54, 20, 9), (i + row) % 3 ? '#f4f4fc' : '#e8343c') +
        p.flat(box(-27, -8 - row * 20, 54, 4), '#302c48', 0, 0.3),
    );
  // The kerb blocks are 54 wide and 54 apart, so they join without gaps. In the flag at the end,
  // four columns are an even number, so the row is added to the index; without it the squares
  // would line up as stripes.
  return [
    p.heavens(0.5, 0.2, 62, 4),
    p.ridge(0.62, 30, '#609c70', 0.6),
    p.row(0.66, 90, 0.7, () => p.shaded(oval(0, -26, 40, 42), '#388c50', 0.4), 1),
    p.put(0.83, 0.72, 1, stand),
    p.shaded(p.strip(0.7), '#58b048'),
    p.shaded(`M0 ${0.76 * p.height}Q${0.5 * p.width} ${0.72 * p.height} ${p.width} ${0.75 * p.height}V${p.height}H0z`, '#70708c'),
    p.row(0.753, 54, 1, (i) => p.shaded(box(-27, -8, 54, 15), i % 2 ? '#ffffff' : '#f0303c')),
    p.row(0.735, 54, 1, tyres),
    p.put(0.12, 0.77, 1, gantry),
    p.put(0.2, 0.85, 1.1, p.prop('racing-car', 130)),
    p.put(0.84, 0.86, 1.05, p.prop('racing-car', 118)),
    p.row(0.92, 170, 1, () => p.flat(box(-50, 0, 100, 9), '#ffffff')),
    p.put(
      0.77,
      0.74,
      1,
      p.stroke('M0 0V-150', '#c8d0e4', 6),
      each(12, (i) =>
        p.flat(box(4 + (i % 4) * 18, -150 + Math.floor(i / 4) * 18, 18, 18), (i + Math.floor(i / 4)) % 2 ? '#ffffff' : accent),
      ),
    ),
  ];
});
