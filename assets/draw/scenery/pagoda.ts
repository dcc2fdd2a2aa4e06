/*
 * Layers a misty landscape from far to near. Peaks take a distance, and a bank of mist after each
 * of their rows veils their feet before the water is laid over them. Pagoda, bridge, bamboo and
 * lantern are finished drawings around 0, 0, which the list places and reuses at several sizes.
 */
import { halo } from '../light.ts';
import { box } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';

/** Round peaks in the mist, tiered roofs, an arched bridge, bamboo and lanterns. */
export const pagoda = painted((p) => {
  const peak = (distance: number) =>
    p.shaded('M-110 40Q-84 -120 -56 -210Q-10 -300 40 -214Q60 -150 74 -130Q104 -150 130 40z', '#3c8878', distance);
  // Higher tiers shrink and move closer together: tier 0 has scale 1 at 0, tier 4 has scale 0.44
  // at -240. They must be drawn from the bottom up, since each body stands over the roof below it.
  const tier = (i: number) =>
    at(
      0,
      -i * 70 + i * i * 2.5,
      1 - i * 0.14,
      p.rounded(box(-58, -60, 116, 64), '#e0382c'),
      p.lamp(box(-30, -38, 20, 32, 3) + box(10, -38, 20, 32, 3), 0, -22, 56),
      p.shaded('M-112 -66Q-62 -56 -44 -88H44Q62 -56 112 -66Q96 -42 66 -44H-66Q-96 -42 -112 -66z', '#24587c'),
      p.stroke('M-112 -66Q-96 -42 -66 -44H66Q96 -42 112 -66', '#ffc838', 3),
    );
  const bridge =
    p.stroke('M-130 0Q0 -110 130 0', '#d02c28', 18) +
    p.stroke('M-130 -36Q0 -146 130 -36M-130 0v-44M-66 -42v-42M0 -56v-42M66 -42v-42M130 0v-44', '#f04c38', 7);
  // Segments are 82 high at steps of 84, which leaves a gap of 2 as the joint. Leaves grow at odd
  // joints only.
  const bamboo = each(
    24,
    (i) =>
      p.rounded(box(-8, -i * 84 - 82, 16, 82, 5), '#5cb83c') +
      (i % 2 ? p.shaded(`M6 ${-i * 84}q36 -34 76 -22q-34 22 -76 22q40 -2 62 26q-40 0 -62 -26z`, '#38a040') : ''),
  );
  // The glow rises with the night from 0.3 to at most 0.9, if night stays within 0 to 1.
  const lantern =
    p.stroke('M0 -500V-40', '#4a2414', 2.5) +
    halo(0, 0, 90, '#ff8a3a', 0.3 + p.theme.night * 0.6) +
    at(0, 36, 1, p.prop('red-paper-lantern', 84));
  return [
    p.heavens(0.2, 0.3, 66, 3),
    p.row(0.62, 200, 1, () => peak(0.85), 1),
    p.mist(0.62),
    p.row(0.72, 300, 0.85, () => peak(0.45), 1),
    p.mist(0.72),
    p.water(0.74, '#28a8c8'),
    p.put(
      0.83,
      0.77,
      1,
      p.shaded('M-220 20Q0 -50 260 20z', '#48a048'),
      at(0, -8, 1, p.stroke('M0 -290V-340', '#ffc838', 5), each(5, tier)),
    ),
    p.put(0.18, 0.8, 0.9, bridge),
    p.ridge(0.87, 10, '#2c8040'),
    p.pair(0.07, 0.95, 1, bamboo, at(-56, 20, 1.1, bamboo), at(50, 30, 0.8, bamboo)),
    p.put(0.18, 0.22, 1, lantern),
    p.put(0.78, 0.2, 0.75, lantern),
  ];
});
