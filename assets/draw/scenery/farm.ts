/*
 * Shapes the barn, the bale and a single furrow in local units, then stacks them from the sky down
 * to the fence. The field is a plain strip with furrows fanned out over it.
 */
import { box, oval } from '../shapes.ts';
import { each } from '../svg.ts';
import { painted } from './painter.ts';

/** Striped fields, a red barn with its silo, and hay behind a fence. */
export const farm = painted((p) => {
  // The silo comes first because the barn, reaching to x = 84, overlaps its left edge at 72.
  const barn =
    p.rounded(box(72, -210, 62, 214), '#c8d0e0') +
    p.rounded('M68 -208a35 38 0 0 1 70 0z', '#5880b8') +
    p.stroke('M72 -160h62M72 -110h62M72 -60h62', '#8890b0', 2) +
    p.shaded('M-84 4V-104L-56 -160L0 -188L56 -160L84 -104V4z', '#e03430') +
    p.stroke('M-92 -98L-60 -163L0 -193L60 -163L92 -98', '#fff8ec', 11) +
    p.flat(box(-42, -78, 84, 80), '#981c24') +
    p.stroke('M-42 2V-78H42V2M-42 -78L42 2M42 -78L-42 2', '#fff8ec', 6) +
    p.lamp(oval(0, -128, 15), 0, -128, 44);
  const bale =
    p.shaded(box(-10, -70, 76, 70, 26), '#e0a02c') +
    p.shaded(oval(-6, -35, 36), '#ffd458') +
    p.stroke('M-6 -35a6 6 0 0 1 10 6a14 14 0 0 1 -26 -4a22 22 0 0 1 42 -8', '#c8881c', 3);
  // Furrows start 46 apart and end 170 apart, which gives the depth: i = 2 runs from 92 at the top
  // to 340 at the bottom. Multiples of three are golden, on the negative side too.
  const furrow = (i: number) => p.flat(`M${i * 46} 0h23L${i * 170 + 85} 420h-85z`, i % 3 ? '#5cb034' : '#e8a42c', 0.1, 0.75);
  // Fence rails are 72 wide at a step of 64, so neighbours overlap and the rail has no gaps.
  return [
    p.heavens(0.83, 0.27),
    p.ridge(0.56, 30, '#78c050', 0.55),
    p.row(0.62, 150, 0.7, () => p.shaded(oval(0, -26, 34, 38) + oval(34, -14, 26), '#2c9040', 0.35), 1.2),
    p.shaded(p.strip(0.62), '#f0cc50', 0.15),
    p.put(
      0.5,
      0.62,
      1,
      each(44, (i) => furrow(i - 22)),
    ),
    p.put(0.15, 0.68, 0.95, barn),
    p.put(0.85, 0.72, 0.7, bale),
    p.put(0.81, 0.77, 1, bale),
    p.ridge(0.83, 8, '#3c9c34'),
    p.row(
      0.87,
      64,
      1,
      () => p.flat(box(-36, -58, 72, 10) + box(-36, -30, 72, 10), '#e0d4c4') + p.shaded('M-9 6V-70L0 -82L9 -70V6z', '#fffaf0'),
    ),
  ];
});
