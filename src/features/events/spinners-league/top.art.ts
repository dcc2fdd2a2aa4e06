import { oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { group, line, type Svg, turn } from '../../../../assets/draw/svg.ts';

const rings = [
  ['#fff6b8', '#ffc02e', '#d8700c'],
  ['#8ad0ff', '#1c78f0', '#0a2c98'],
  ['#ff9a8a', '#f0344a', '#8a0c34'],
] as const;

/** A spinning top that leans into its turn. */
export const top = (): Svg =>
  group(
    {},
    line('M28 214Q128 250 228 214', '#fff2a0', 9, { opacity: 0.7 }) + line('M60 236Q128 256 196 236', '#fff2a0', 6, { opacity: 0.5 }),
    turn(
      -12,
      128,
      200,
      solid([
        { d: 'M118 22h20l4 54h-28z', c: rings[0], soft: 5 },
        { d: oval(128, 22, 17, 15), c: rings[2], round: true, soft: 5, seam: 4 },
        { d: 'M30 108Q40 164 112 204L128 234L144 204Q216 164 226 108z', c: rings[1], soft: 9 },
        { d: oval(128, 104, 100, 36), c: rings[0], soft: 8, seam: 7 },
        { d: oval(128, 98, 68, 22), c: rings[2], soft: 6, seam: 5 },
        { d: 'M52 152Q128 190 204 152L190 170Q128 204 66 170z', c: rings[0], soft: 4, seam: 4 },
      ]),
    ),
    solid([{ d: star(212, 44, 5, 26, 11), c: rings[0], soft: 4 }], { line: 8 }),
  );
