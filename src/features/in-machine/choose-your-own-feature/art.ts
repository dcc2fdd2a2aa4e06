import { COLOURS, INK } from '../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { at, ink, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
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

const ground = 'M0 104Q120 70 260 92T548 84V154H0z';
/** What the mascot proposes, as large as there is room right of its name. */
const meal = (
  sky: readonly [string, string],
  ...things: readonly (readonly [name: string, x: number, y: number, scale: number])[]
): Drawing =>
  drawing(
    548,
    154,
    () =>
      path(box(0, 0, 548, 154), { fill: lin([...sky]) }) +
      path(ground, { fill: lin(['#4ab84a', '#1c6434']) }) +
      things.map(([name, x, y, scale]) => at(x, y, scale, noto(name))).join(''),
    { over: 0 },
  );

// A white glove as in all lessons, in parts. Fingers have no line where they go on, so that the joints can't be seen.
const [fist, cuff] = ['M2 22V14C4 2 18 4 24 8C31 4 42 6 43 14C50 9 60 12 61 22C70 19 78 24 77 36L74 56C72 68 66 74 62 78H12C4 70 0 62 -2 52z', box(6, 72, 62, 20, 8)]; // prettier-ignore
const palm = (): Svg =>
  ink(fist, 9, { filter: shadow(5, 4, 0.5) }) +
  ink(cuff, 9) +
  path(fist, { fill: lin(['#ffffff', '#ffffff', '#d8c8f4']), filter: bevel(3, '#7a5ab8') }) +
  line('M43 17V34M61 25V38', INK, 3.5) +
  path(cuff, { fill: lin(COLOURS.gold.slice(0, 3)), filter: bevel(2) });
const digit = (top: number, edges: string): Svg => path(box(5, top, 22, 46 - top, 11), { fill: '#ffffff' }) + line(edges, INK, 4.5);

export default art('FeatureChoice', {
  pictures: {
    clover: icon('four-leaf-clover', 96),
    toad: icon('frog', 320),
    toadstool: icon('mushroom', 256),
    'mode-none': clearing(['#5ac8b4', '#8ae08a'], ['mushroom', 376, 66, 0.5], ['snail', 482, 92, 0.4]),
    'mode-0': clearing(['#f0a05a', '#ffe08a'], ['mushroom', 374, 62, 0.52], ['snail', 478, 88, 0.42]),
    'mode-1': clearing(['#7a6ae0', '#f0a8d8'], ['snail', 374, 66, 0.52], ['lady-beetle', 486, 94, 0.39]),
    'mode-2': clearing(
      ['#3aa8e8', '#b8f0d0'],
      ['lady-beetle', 376, 96, 0.36],
      ['lady-beetle', 440, 64, 0.32],
      ['lady-beetle', 494, 96, 0.36],
    ),
    'meal-0': meal(['#f0a05a', '#ffe08a'], ['mushroom', 70, 6, 0.52], ['mushroom', 210, 2, 0.56], ['snail', 356, 16, 0.5]),
    'meal-1': meal(['#7a6ae0', '#f0a8d8'], ['snail', 70, 8, 0.52], ['lady-beetle', 220, 22, 0.44], ['snail', 356, 8, 0.52]),
    'meal-2': meal(['#3aa8e8', '#b8f0d0'], ['lady-beetle', 66, 18, 0.46], ['lady-beetle', 214, 10, 0.52], ['lady-beetle', 362, 18, 0.46]),
    palm: drawing(76, 92, palm, { over: 12 }),
    finger: drawing(32, 46, () => digit(0, 'M2.8 12V34M29.2 12V34'), { over: 6 }),
    fingertip: drawing(32, 44, () => digit(2, 'M2.8 32V13C2.8 -4 29.2 -4 29.2 13V32'), { over: 6 }),
  },
});
