/*
 * Defines a mill, a sheaf, an ear and a sunflower in local units and repeats them at several sizes
 * for depth. Hills come first, then the stubble with its converging stripes, and the flowers at
 * the road last.
 */
import { box, oval } from '../shapes.ts';
import { at, each, turn } from '../svg.ts';
import { painted } from './painter.ts';

/** Wheat as far as one sees: a windmill on the hill, sheaves on the stubble, and sunflowers at the road. */
export const harvest = painted((p) => {
  // Each blade is drawn upright from the origin, turned there and only then moved to the hub at 0
  // -160; turning after the move would swing it off the hub.
  const mill =
    p.rounded('M-44 4L-30 -150H30L44 4z', '#fff0dc') +
    p.shaded('M-36 -146Q0 -206 36 -146z', '#d84c34') +
    p.lamp(box(-9, -100, 18, 26, 4), 0, -88, 30) +
    p.flat('M-12 4V-30a12 12 0 0 1 24 0V4z', '#80482c') +
    [18, 108, 198, 288]
      .map((degrees) => at(0, -160, 1, turn(degrees, 0, 0, p.stroke('M0 0V-124', '#80482c', 6), p.shaded(box(3, -122, 27, 88), '#fffaf0'))))
      .join('');
  const sheaf =
    p.shaded('M-34 4Q-10 -50 -14 -64H14Q10 -50 34 4z', '#e8a430') +
    p.shaded('M-16 -62Q-52 -104 -40 -124Q-20 -134 0 -130Q20 -134 40 -124Q52 -104 16 -62z', '#ffcf4c') +
    each(7, (i) => p.stroke(`M${(i - 3) * 3} -66L${(i - 3) * 12} -122`, '#c47c1c', 2.5)) +
    p.stroke('M-17 -62H17', '#d8402c', 8);
  // Stalk tip and grain share one x, so they stay joined. With i = 0, 1, 2 they lean to -8, 0 and
  // 8.
  const ear = (i: number) =>
    p.stroke(`M0 30Q${(i % 3) * 4 - 4} -20 ${(i % 3) * 8 - 8} -56`, '#d89428', 3.5) +
    p.shaded(oval((i % 3) * 8 - 8, -68, 6.5, 19), i % 2 ? '#ffd050' : '#f0b438');
  // The disc comes last and, with its radius of 23, hides the petal roots at 14.
  const sunflower =
    p.stroke('M0 10Q8 -60 0 -124', '#3c8c34', 9) +
    p.shaded('M2 -40q50 -40 66 -10q-30 26 -66 10zM0 -64q-50 -40 -66 -10q30 26 66 10z', '#4ca83c') +
    each(14, (i) => at(0, -140, 1, turn((i * 360) / 14, 0, 0, p.shaded('M0 -14Q-13 -38 0 -56Q13 -38 0 -14z', '#ffc41c')))) +
    p.shaded(oval(0, -140, 23), '#8c4818');
  // Stubble stripes spread from 62 apart to 190 apart: i = 17 runs from 62 at the top to 196 at
  // the foot.
  return [
    p.heavens(0.8, 0.26, 60, 5),
    p.ridge(0.56, 26, '#88c058', 0.6),
    p.ridge(0.63, 20, '#f4cc58', 0.35),
    p.put(0.17, 0.635, 1.15, mill),
    p.ridge(0.7, 16, '#ecb43c', 0.15),
    p.row(0.72, 118, 0.6, () => sheaf, 0.8),
    p.shaded(p.strip(0.74), '#e8b040'),
    p.put(
      0.5,
      0.74,
      1,
      each(32, (i) => p.flat(`M${(i - 16) * 62} 0h14L${(i - 16) * 190 + 60} 300h-54z`, i % 2 ? '#fbd468' : '#c88824', 0, 0.5)),
    ),
    p.put(0.84, 0.8, 1.1, sheaf, at(76, 12, 0.9, sheaf)),
    p.row(0.9, 26, 1, ear, 0.6),
    p.row(0.95, 30, 1.35, ear, 0.6),
    p.put(0.11, 0.88, 1.05, sunflower, at(64, 10, 0.85, sunflower)),
    p.put(0.93, 0.89, 1.1, sunflower),
  ];
});
