/*
 * Frames a bright middle with plants that grow denser and darker towards the sides. Far trunks and
 * a pale hill come first, then the outer trunks, leaves, near ground, vines and flowers, with
 * specks of light over everything. One random sequence, held in chance, serves the edge leaves and
 * then the specks, so their order affects both.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo, rays } from '../light.ts';
import { random } from '../random.ts';
import { oval } from '../shapes.ts';
import { at, each, group, lin, line, path, round2 as n, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { hills } from './land.ts';

const veins = [60, 100, 140, 180].map((x) => `M${x} -20l26 -26M${x} -16l28 16`).join('');
/**
 * The leaf grows from its stalk at the origin towards the right, so 0 degrees suits the left edge
 * and 180 the right.
 */
const leaf = (x: number, y: number, degrees: number, scale: number, colour: string): Svg =>
  group(
    { transform: `translate(${n(x)} ${n(y)}) rotate(${n(degrees)}) scale(${n(scale)})` },
    path('M0 0C60 -64 170 -70 250 -10C180 10 70 30 0 0z', { fill: lin([mix(colour, '#b8f04a', 0.38), colour]) }),
    line('M6 -1C80 -24 160 -28 240 -10', mix(colour, '#e8ff8a', 0.6), 3, { opacity: 0.7 }),
    line(veins, darker(colour, 0.3), 2.4, { opacity: 0.45 }),
  );
const flower = (x: number, y: number, scale: number, colour: string): Svg =>
  at(
    x,
    y,
    scale,
    ...[0, 72, 144, 216, 288].map((degrees) =>
      group(
        { transform: `rotate(${degrees})` },
        path('M0 0C-16 -14 -12 -36 0 -40C12 -36 16 -14 0 0z', { fill: lin([lighter(colour, 0.3), colour]) }),
      ),
    ),
    path(oval(0, 0, 7), { fill: '#ffe45a' }),
  );

/** Trunks, vines and broad leaves round a sunny clearing. */
export function jungle({ far, mid, near, light, accent }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  // The top is as wide as asked and the foot twice that: x = 100 with a width of 50 stands on 75
  // to 175.
  const trunk = (x: number, wide: number, fill: string, opacity: number) => {
    const side = (from: number, lean: readonly [number, number, number]) => lean.map((part) => n(from + wide * part));
    const [a, b, c] = side(x, [0.3, -0.2, -0.5]);
    const [d, e, f] = side(x, [1.5, 1, 1.3]);
    return path(
      `M${n(x)} 0C${a} ${n(height * 0.4)} ${b} ${n(height * 0.7)} ${c} ${n(height)}L${d} ${n(height)}C${e} ${n(height * 0.7)} ${f} ${n(height * 0.4)} ${n(x + wide)} 0z`,
      { fill, opacity },
    );
  };
  // The two upper leaves sit on the right and the two lower ones on the left, following the bends
  // of the stem.
  const vine = (x: number, long: number) =>
    line(`M${n(x)} -5C${n(x + 20)} ${n(long * 0.3)} ${n(x - 24)} ${n(long * 0.6)} ${n(x + 6)} ${n(long)}`, near, 5) +
    [0.3, 0.5, 0.7, 0.9].map((part) => path(oval(x + (part > 0.5 ? -8 : 10), long * part, 9, 5), { fill: mid })).join('');
  const edgeLeaf = (i: number) => {
    const isLeft = i % 2 === 1;
    // Stalks start 30 outside the picture, so their ends are hidden. The chance calls run in the
    // order angle, size, colour; reordering them changes the foliage for a given seed.
    return leaf(
      isLeft ? -30 : width + 30,
      height * (0.02 + i / 30),
      (isLeft ? 0 : 180) + (chance() - 0.5) * 70,
      0.6 + chance() * 0.6,
      mix(mid, near, chance() * 0.9),
    );
  };
  /** Before the outer trunks, so that the clearing ends in leaves and not at a ruled edge. */
  const inwardLeaf = (i: number) => {
    const isLeft = i % 2 === 1;
    // Sines replace chance here, so these leaves look irregular without using up the shared
    // sequence: i = 1 turns by about 34 degrees at a scale near 0.86. The edge leaves and specks
    // therefore do not depend on how many there are.
    return leaf(
      width * (isLeft ? 0.07 : 0.93),
      height * (0.04 + i / 34),
      (isLeft ? 0 : 180) + 46 * Math.sin(2.3 * i),
      0.62 + 0.24 * Math.sin(1.7 * i),
      mix(far, mid, 0.5 + 0.4 * Math.sin(i)),
    );
  };
  // Vines hang to 0.18, 0.28 or 0.38 of the height in turn. The two hill seeds differ so that the
  // ridges do not run parallel.
  return (
    halo(width / 2, height * 0.12, width * 0.5, light, 0.95, height * 0.55) +
    rays(width / 2, -60, height * 1.3, 26, light, 0.45) +
    [0.2, 0.34, 0.64, 0.78].map((x, i) => trunk(width * x, 26 + i * 5, far, 0.55)).join('') +
    path(hills(width, height, height * 0.72, 30, seed), { fill: far, opacity: 0.8 }) +
    trunk(width * 0.1, 56, mid, 0.9) +
    trunk(width * 0.86, 62, mid, 0.9) +
    each(26, inwardLeaf) +
    path(hills(width, height, height * 0.83, 26, seed + 1), { fill: lin([mid, near]) }) +
    [0.06, 0.17, 0.3, 0.72, 0.83, 0.95].map((x, i) => vine(width * x, height * (0.18 + (i % 3) * 0.1))).join('') +
    each(30, edgeLeaf) +
    flower(width * 0.05, height * 0.84, 1.3, accent) +
    flower(width * 0.1, height * 0.94, 1, '#ff5a9c') +
    flower(width * 0.95, height * 0.82, 1.4, '#ff5a9c') +
    flower(width * 0.9, height * 0.95, 1, accent) +
    each(50, () => halo(chance() * width, chance() * height, 5 + chance() * 8, light, 0.9))
  );
}
