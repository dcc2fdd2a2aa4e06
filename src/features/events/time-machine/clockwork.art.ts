import { oval, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, line, type Svg, turn } from '../../../../assets/draw/svg.ts';

const brass = ['#fff2b0', '#eca42c', '#8a4406'] as const;
const enamel = ['#ffffff', '#fff4da', '#e8cf9c'] as const;

const cog = (x: number, y: number, r: number) =>
  solid(
    [
      { d: star(x, y, 12, r, r * 0.8), c: brass, soft: 6 },
      { d: oval(x, y, r * 0.34), c: ['#8a4406', '#5a2804', '#2c1000'], soft: 4, seam: 5 },
    ],
    { line: 8 },
  );

/** The machine's dial, with cogs that look out behind it. Its hand is a picture of its own. */
export const dial = (): Svg =>
  cog(46, 60, 46) +
  cog(214, 62, 40) +
  cog(208, 208, 44) +
  solid([
    { d: oval(128, 132, 108), c: brass, soft: 10 },
    { d: oval(128, 132, 84), c: enamel, soft: 6, seam: 8 },
  ]) +
  each(12, (i) => turn(i * 30, 128, 132, line('M128 56V72', '#7a3a08', i % 3 ? 5 : 10, { 'stroke-linecap': 'round' }))) +
  ring(128, 132, 4, 62)
    .map(([x, y]) => solid([{ d: oval(x, y, 5), c: ['#8ae4ff', '#1c9cd8', '#0a4c8a'] }], { line: 3, drop: false }))
    .join('');

/** It turns round the middle of its field. */
export const hand = (): Svg =>
  solid(
    [
      { d: 'M121 128L126 58L112 66L128 34L144 66L130 58L135 128z', c: ['#ff9a8a', '#e02c44', '#7a0828'], soft: 3 },
      { d: oval(128, 128, 15), c: brass, soft: 4, seam: 5 },
    ],
    { line: 7 },
  );
