import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';

/** An oval of polished planks with a cherry rail, and tiles of mint and cream where nobody skates. */
export function floor(width: number, height: number): Svg {
  const corner = (by: number) => Math.min(width, height) / 2 - by;
  const ring = (by: number) => box(by, by, width - 2 * by, height - 2 * by, corner(by));
  const band = 142;
  const field = 46;
  const [across, down] = [Math.ceil(width / field), Math.ceil(height / field)];
  return (
    solid([{ d: ring(4), c: ['#ff9aac', '#e8345c', '#8c1038'], soft: 6 }], { line: 10 }) +
    path(ring(18), { fill: lin(['#ffe2a8', '#f0b060', '#c47834']), stroke: INK, 'stroke-width': 5 }) +
    within(
      ring(20),
      each(Math.ceil(height / 26), (i) => line(`M0 ${i * 26}H${width}`, '#8c4c1c', 2, { opacity: 0.28 })),
      path(ring(58), { fill: 'none', stroke: '#fff6dc', 'stroke-width': 6, opacity: 0.5 }),
    ) +
    path(ring(band), { fill: '#0c6470', stroke: '#e8345c', 'stroke-width': 12 }) +
    within(
      ring(band + 6),
      path(box(0, 0, width, height), { fill: '#0e7c80' }),
      each(across * down, (i) => {
        const [x, y] = [i % across, Math.floor(i / across)];
        return (x + y) % 2 ? path(box(x * field, y * field, field, field), { fill: '#16989a' }) : '';
      }),
      halo(width / 2, height / 2, corner(band) * 1.5, '#a8fff0', 0.35),
    )
  );
}

const tiles = {
  blue: ['#c0f0ff', '#2c98f0', '#1048a8'],
  green: ['#dcffa0', '#44bc3c', '#0c6c3c'],
  purple: ['#ecc8ff', '#a04cec', '#4c1494'],
  max: ['#fff8c0', '#ffc024', '#d8680c'],
} as const;
export const tileNames = Object.keys(tiles) as (keyof typeof tiles)[];

/** A round button of light in the planks, 126 × 112. */
export const tile = (name: keyof typeof tiles): Svg =>
  solid([{ d: box(3, 3, 120, 106, 34), c: ['#ffffff', '#d8dcf0', '#8088b0'], soft: 4 }], { line: 7 }) +
  path(box(12, 11, 102, 88, 27), { fill: lin(tiles[name]), stroke: INK, 'stroke-width': 3 }) +
  path(box(22, 16, 82, 24, 12), { fill: '#ffffff', opacity: 0.34 }) +
  (name === 'max' ? glint(100, 24, 18) : '');

/** Where nothing lies yet. */
export const gap = (): Svg =>
  path(box(12, 11, 102, 88, 27), { fill: '#7c4418', opacity: 0.45 }) +
  path(box(12, 11, 102, 88, 27), { fill: 'none', stroke: '#fff0c8', 'stroke-width': 4, 'stroke-dasharray': '12 10', opacity: 0.6 });

const pips: Readonly<Record<number, readonly (readonly [x: number, y: number])[]>> = {
  1: [[0, 0]],
  2: [
    [-1, -1],
    [1, 1],
  ],
  3: [[-1, -1], [0, 0], [1, 1]], // prettier-ignore
  4: [[-1, -1], [1, -1], [-1, 1], [1, 1]], // prettier-ignore
  5: [[-1, -1], [1, -1], [0, 0], [-1, 1], [1, 1]], // prettier-ignore
  6: [[-1, -1], [1, -1], [-1, 0], [1, 0], [-1, 1], [1, 1]], // prettier-ignore
};
/** A face of a die, with cherries for pips. */
export const die = (face: number): Svg =>
  solid([{ d: box(16, 16, 224, 224, 52), c: ['#ffffff', '#fff0dc', '#e8b898'], soft: 10 }]) +
  pips[face]!.map(([x, y]) =>
    solid([{ d: oval(128 + x * 58, 128 + y * 58, 25), c: ['#ff8c9c', '#e81c48', '#8c0830'], round: true, soft: 3 }], {
      line: 5,
      drop: false,
    }),
  ).join('');

export const skate = (): Svg => noto('roller-skate');
/** She stands on her skate. */
export const flamingo = (): Svg => at(0, 0, 0.92, noto('flamingo')) + at(92, 164, 0.36, noto('roller-skate'));

/** A neon frame for what can be won at best, 400 × 136. */
export const neon = (): Svg =>
  path(box(6, 6, 388, 124, 38), { fill: '#10143c', stroke: INK, 'stroke-width': 12 }) +
  path(box(12, 12, 376, 112, 32), { fill: lin(['#3c1468', '#140c38']), stroke: '#ff5a94', 'stroke-width': 7 }) +
  path(box(12, 12, 376, 112, 32), { fill: 'none', stroke: '#ffd8e8', 'stroke-width': 2, opacity: 0.9 });
