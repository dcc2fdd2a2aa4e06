import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, line, path, round2 as n, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

/** A carp of cloth, open at its mouth so that the wind fills it. */
const carp = ([light, full, dark]: Tones): Svg =>
  solid([
    { d: 'M182 96L250 44Q236 92 236 128Q236 164 250 212L182 160z', c: [light, full, dark], soft: 8 },
    { d: 'M20 96Q70 58 130 76Q176 90 196 128Q176 166 130 180Q70 198 20 160Q32 128 20 96z', c: [light, full, dark], soft: 12 },
    { d: 'M20 96Q44 100 44 128Q44 156 20 160Q30 128 20 96z', c: ['#ffffff', '#fff0dc', '#d8b890'], seam: 5 },
  ]) +
  each(3, (row) =>
    each(4 - (row % 2), (i) => line(`M${96 + 24 * i + 12 * (row % 2)} ${104 + 20 * row}q14 10 0 20`, '#ffffff', 5, { opacity: 0.75 })),
  ) +
  path(oval(66, 112, 13), { fill: '#ffffff', stroke: INK, 'stroke-width': 5 }) +
  path(oval(63, 112, 6), { fill: INK });

/** Two posts and two beams, as they stand in the water. */
const gate = (): Svg =>
  solid([
    { d: 'M54 76H76L72 244H50zM180 76H202L206 244H184z', c: ['#ff8a6a', '#e0342c', '#7c0c18'], soft: 5 },
    { d: box(42, 88, 172, 18, 4), c: ['#ff9a7a', '#e0342c', '#7c0c18'], seam: 5 },
    { d: 'M14 34Q128 56 242 34L234 68Q128 82 22 68z', c: ['#8c94b0', '#3c4464', '#14182c'], seam: 5, soft: 5 },
  ]);

/** Water between green banks, from the lower left to the upper right. */
const river = (): Svg => {
  const course = 'M-40 470Q140 500 230 420T480 330T740 240T960 130T1180 40';
  return (
    path(box(0, 0, 1116, 478, 18), { fill: lin(['#a8e47a', '#5cb84c', '#2c8444']) }) +
    each(34, (i) =>
      path(oval((i * 137) % 1116, (i * 89) % 478, 26 + (i % 3) * 10, 12 + (i % 3) * 4), {
        fill: i % 2 ? '#c4f08a' : '#3c9c48',
        opacity: 0.5,
      }),
    ) +
    line(course, '#f4e4a8', 226) +
    line(course, '#2c8ce0', 206) +
    line(course, '#5cc4f8', 160) +
    each(5, (i) =>
      line(course, '#e0faff', 5, {
        opacity: 0.7,
        'stroke-dasharray': `${60 + 14 * i} ${120 + 22 * i}`,
        transform: `translate(0 ${n(-56 + 28 * i)})`,
      }),
    )
  );
};

export default [
  {
    machine: 599,
    name: 'Windy Carp',
    level: 66,
    scenery: 'pagoda',
    light: 'blue morning',
    frame: 'timber',
    symbols: ['carp-streamer', 'kite', 'wind-chime', 'rice-ball', 'mount-fuji'],
    tune: { beatsAMinute: 102, root: 64, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 599 },
    pictures: {
      carp: symbolDrawing(128, () => carp(['#ffb08a', '#f0503c', '#8c1424'])),
      streamer: symbolDrawing(96, () => carp(['#a8e0ff', '#2c88e8', '#0c3488'])),
      gate: symbolDrawing(132, gate),
      kite: icon('kite', 200),
      river: drawing(1116, 478, river, { maxScale: 1 }),
    },
  },
] satisfies Face[];
