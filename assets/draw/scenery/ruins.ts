/*
 * Sets a far temple above the sea and brings cypresses, steps and columns in front of it. The
 * ridge follows the temple to cover the foot of its hill, and the columns follow the steps they
 * stand on.
 */
import { box, oval } from '../shapes.ts';
import { each } from '../svg.ts';
import { painted } from './painter.ts';

const marble = '#fcf0dc';

/** A temple on a hill by the sea, broken columns and cypresses. */
export const ruins = painted((p) => {
  // A broken column swaps the plain shaft for a jagged top and has no capital. Grooves begin 22
  // below `high`, just under the deepest notch at 18, so they never stick out of the stone.
  const column = (high: number, isWhole: boolean) =>
    p.rounded(isWhole ? box(-25, -high, 50, high) : `M-25 0V${-high}l14 -14l10 16l12 -6l14 22V0z`, marble) +
    p.stroke(`M-13 -16V${22 - high}M0 -16V${22 - high}M13 -16V${22 - high}`, '#c8ac90', 2.5) +
    p.shaded(
      box(-36, -14, 72, 18, 4) + (isWhole ? box(-40, -high - 20, 80, 16, 3) + oval(-30, -high, 13) + oval(30, -high, 13) : ''),
      marble,
    );
  // The dark box shows through the gaps of 16 between the pillars as the shaded inside.
  const temple =
    p.shaded('M-300 150Q-170 0 -110 4H110Q200 10 320 150z', '#78a848', 0.3) +
    p.flat(box(-84, -92, 168, 92), '#806878', 0.2) +
    each(6, (i) => p.rounded(box(i * 33 - 91, -92, 17, 92), marble, 0.1)) +
    p.shaded(`M-106 -106L0 -150L106 -106V-90H-106z${box(-108, -6, 216, 14)}`, marble, 0.1);
  const cypress = p.rounded('M0 -230Q40 -120 24 -14Q0 8 -24 -14Q-40 -120 0 -230z', '#1c7044', 0.1);
  // Each step overlaps the next by 0.005 of the height, which avoids gaps, and has its own
  // shading, so a dark lower edge meets a light upper one.
  return [
    p.heavens(0.19, 0.26),
    p.water(0.58, '#188ce0'),
    p.put(0.83, 0.52, 0.95, temple),
    p.ridge(0.72, 14, '#90b048', 0.1),
    p.pair(0.225, 0.76, 0.8, cypress),
    p.pair(0.06, 0.77, 1.2, cypress),
    each(4, (i) => p.shaded(p.strip(0.79 + i * 0.055, 0.85 + i * 0.055), '#e8d0ac')),
    p.put(0.13, 0.82, 1, column(360, true)),
    p.put(0.19, 0.82, 1, column(160, false)),
    p.put(0.88, 0.82, -1, column(120, false)),
    p.put(0.81, 0.85, 1, p.prop('amphora', 116)),
  ];
});
