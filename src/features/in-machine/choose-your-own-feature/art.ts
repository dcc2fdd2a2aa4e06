import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, lin, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import { art, type Drawing, drawing, icon } from '../../../../assets/package.ts';

const [width, height] = [760, 200];
/** A clearing in the wood, with what waits in it: right of the words of lying screens, and left of the edge of upright ones. */
const clearing = (
  sky: readonly [string, string],
  ...things: readonly (readonly [name: string, x: number, y: number, scale: number])[]
): Drawing =>
  drawing(
    width,
    height,
    () =>
      path(box(0, 0, width, height), { fill: lin([...sky]) }) +
      path(oval(width / 2, 60, 260), {
        fill: rad([
          ['#fffbd0', 0, 0.7],
          ['#fffbd0', 1, 0],
        ]),
      }) +
      path('M0 150Q120 96 260 140T520 132T760 146V200H0z', { fill: '#2f8a3a' }) +
      path('M0 176Q180 140 380 170T760 168V200H0z', { fill: '#1c6434' }) +
      things.map(([name, x, y, scale]) => at(x, y, scale, noto(name))).join(''),
    { over: 0, maxScale: 1.5 },
  );

const glove = ['#ffffff', '#f2ecff', '#b8a8dc'] as const;
const part = (w: number, h: number, d: string): Drawing =>
  drawing(w, h, (): Svg => solid([{ d, c: [...glove] }], { line: 7 }), { over: 10 });

export default art('FeatureChoice', {
  pictures: {
    clover: icon('four-leaf-clover', 96),
    toad: icon('frog', 320),
    toadstool: icon('mushroom', 256),
    'mode-none': clearing(['#5ac8b4', '#8ae08a'], ['mushroom', 430, 56, 0.4], ['snail', 502, 100, 0.3], ['lady-beetle', 380, 124, 0.2]),
    'mode-0': clearing(['#f0a05a', '#ffe08a'], ['mushroom', 420, 52, 0.46], ['snail', 492, 84, 0.38]),
    'mode-1': clearing(['#7a6ae0', '#f0a8d8'], ['snail', 420, 66, 0.42], ['lady-beetle', 496, 92, 0.36]),
    'mode-2': clearing(
      ['#3aa8e8', '#b8f0d0'],
      ['lady-beetle', 420, 110, 0.26],
      ['lady-beetle', 470, 52, 0.34],
      ['lady-beetle', 518, 100, 0.3],
    ),
    palm: part(96, 92, box(6, 6, 84, 80, 30)),
    finger: part(38, 60, box(5, 5, 28, 50, 14)),
    fingertip: part(38, 54, box(5, 5, 28, 44, 14)),
  },
});
