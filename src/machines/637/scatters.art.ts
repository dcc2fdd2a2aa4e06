import { INK } from '../../../assets/draw/colours.ts';
import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg } from '../../../assets/draw/svg.ts';

const colours = {
  green: ['#c8ff9a', '#3cc84a', '#0a6430'],
  blue: ['#a8ecff', '#2a94f0', '#0c3c94'],
  red: ['#ffb0a0', '#f0384c', '#7c0c30'],
  gold: ['#fff8b8', '#ffc82a', '#a85408'],
};

/** A round plate of ice or stone in the scatter's colour, with studs round its rim. */
const plate = ([light, middle, dark]: readonly string[], figure: string): Svg =>
  solid([
    { d: oval(128, 118, 116), c: [light!, middle!, dark!], soft: 9 },
    { d: oval(128, 118, 88), c: [dark!, middle!, light!], soft: 5, seam: 5 },
  ]) +
  each(12, (i) =>
    path(oval(128 + Math.cos(i * 0.5236) * 102, 118 + Math.sin(i * 0.5236) * 102, 6), { fill: light!, stroke: INK, 'stroke-width': 3 }),
  ) +
  at(56, 34, 0.56, noto(figure)) +
  label('SCATTER', 128, 236, 50, { fill: ['#ffffff', '#fffbe0', light!], max: 236 });

/** One for each colour, by the names that the machine's icons have. The green one stands for all. */
export const scatters = (figure: string) => ({
  ...Object.fromEntries(Object.entries(colours).map(([colour, tones]) => [`${colour}-scatter`, () => plate(tones, figure)])),
  scatter: () => plate(colours.green, figure),
});
