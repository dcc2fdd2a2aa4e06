import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { heaps } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';

const chalk = (d: string, width = 3, opacity = 0.45): Svg => line(d, '#d8f0ff', width, { opacity });

/** Chalk lines on squared paper. */
const plan = (): Svg =>
  each(27, (i) => chalk(`M${i * 40} 0V580`, i % 4 ? 1 : 2, 0.22)) +
  each(15, (i) => chalk(`M0 ${i * 40}H1060`, i % 4 ? 1 : 2, 0.22)) +
  chalk('M760 60h180v120h-180zM850 60v120M760 100h180M850 60q-50 -60 -60 -10t60 10q50 -60 60 -10t-60 10') +
  chalk(oval(180, 460, 80) + 'M60 460H300M180 350V570') +
  chalk(star(560, 500, 5, 60, 28));

const ruler = (): Svg =>
  solid([{ d: box(6, 8, 608, 74, 12), c: ['#ff9a7c', '#e83c34', '#a0142c'], soft: 5 }], { line: 10 }) +
  each(37, (i) => path(box(22 + i * 16, 70 - (i % 5 ? 8 : 15), 2.5, i % 5 ? 8 : 15), { fill: '#fff0c8', opacity: 0.9 }));

/** An open present with tools and treasure, on a field of 340. */
const present = (): Svg =>
  turn(-22, 90, 90, at(30, 16, 0.5, noto('hammer'))) +
  turn(18, 240, 80, at(188, 14, 0.5, noto('wrench'))) +
  at(62, 56, 0.92, heaps[4]!()) +
  solid([
    { d: box(50, 172, 240, 146, 16), c: ['#ff9a5c', '#f2543a', '#a81c3c'], soft: 8 },
    { d: box(146, 172, 48, 146, 4), c: ['#fff2a0', '#ffc933', '#d08010'], soft: 4, seam: 6 },
    { d: box(34, 150, 272, 48, 14), c: ['#ffb07c', '#ff6a44', '#c02c3c'], soft: 5, seam: 7 },
    { d: box(142, 150, 56, 48, 4), c: ['#fff2a0', '#ffc933', '#d08010'], soft: 4, seam: 6 },
  ]) +
  glint(270, 140, 20);

const slot = (): Svg =>
  path(box(5, 5, 82, 82, 18), { fill: '#061438', opacity: 0.45 }) +
  path(box(7, 7, 78, 78, 17), { fill: 'none', stroke: '#bfe6ff', 'stroke-width': 4, 'stroke-dasharray': '12 9', opacity: 0.8 }) +
  path(box(42, 28, 8, 36, 3) + box(28, 42, 36, 8, 3), { fill: '#bfe6ff', opacity: 0.8 });

export default art('BuildYourOffer', {
  pictures: {
    plan: drawing(1060, 580, plan, { maxScale: 1 }),
    ruler: drawing(620, 96, ruler, { over: 10 }),
    box: drawing(340, 340, present, { over: 20 }),
    slot: drawing(92, 92, slot),
  },
});
