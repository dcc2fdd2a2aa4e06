/*
 * Draws the poll's pictures as SVG and packs them with ready icons under the name ChoosePromo.
 * Both scenes are built back to front: what comes later in a chain covers what came before, so the
 * order of the parts matters. The square derives places, heights and colours from loop indices
 * alone, so it looks the same at each drawing.
 */
import { COLOURS, INK } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import { coin, METAL } from '../../../assets/draw/treasure.ts';
import { art, drawing, icon, symbolDrawing } from '../../../assets/package.ts';

/**
 * Each entry is a row of tones: houses take 0, 1 and 3, flags the first three.
 */
const flags = [COLOURS.red, COLOURS.gold, COLOURS.green, COLOURS.purple];

/** Houses round a square, under strings of flags. */
const square = (): Svg =>
  path(box(0, 0, 1080, 600), { fill: lin(['#48b8ff', '#a8e4ff', '#ffe8b0']) }) +
  halo(860, 110, 170, '#fffbe0', 0.9) +
  each(9, (i) => {
    // House 1 stands at x 110, is 217 high and gold. House 8 starts at 978 and runs past the right
    // edge, so no gap is left there.
    const [x, height, tones] = [i * 124 - 14, 150 + ((i * 67) % 90), flags[i % 4]!];
    // The wall is 20 longer than its height and so ends at 440, while the ground, painted later,
    // starts at 430 and hides its foot.
    const top = 420 - height;
    return (
      path(
        poly([
          [x - 8, top],
          [x + 62, top - 54],
          [x + 132, top],
        ]),
        { fill: tones[3] },
      ) +
      path(box(x, top, 124, height + 20), { fill: lin([tones[0], tones[1]]), opacity: 0.9 }) +
      each(4, (k) =>
        path(box(x + 22 + (k % 2) * 48, top + 24 + Math.floor(k / 2) * 58, 30, 38, 12), {
          fill: '#fff6d0',
          stroke: tones[3],
          'stroke-width': 3,
        }),
      )
    );
  }) +
  path(box(0, 430, 1080, 170), { fill: lin(['#f0c890', '#b87848']) }) +
  each(24, (i) => path(box((i % 12) * 92 + (i > 11 ? -40 : 0), 446 + (i > 11 ? 70 : 0), 84, 60, 10), { fill: '#7a4424', opacity: 0.13 })) +
  each(22, (i) => {
    // Half a sine wave makes the string sag: y is 56 at both ends and nearly 90 in the middle.
    const [x, y] = [i * 50, 56 + 34 * Math.sin((i / 21) * Math.PI)];
    return path(
      poly([
        [x, y],
        [x + 42, y + 1],
        [x + 21, y + 40],
      ]),
      { fill: lin(flags[i % 4]!.slice(0, 3)), stroke: INK, 'stroke-width': 2.5 },
    );
  });

/** A ballot box on a field of 256. */
const urn = (): Svg =>
  turn(
    -10,
    128,
    60,
    solid([{ d: box(84, 12, 88, 92, 8), c: ['#ffffff', '#fff4dc', '#e0c090'] }], { line: 9 }) + at(100, 26, 0.22, noto('red-heart')),
  ) +
  solid([
    { d: box(34, 96, 188, 140, 18), c: ['#8fd0ff', '#2f8cf0', '#1444a8'], soft: 8 },
    { d: box(22, 82, 212, 40, 14), c: METAL, soft: 5, seam: 7 },
    { d: box(72, 94, 112, 13, 6), c: ['#4a1c08', '#2b0a3d'], soft: 1, high: 0 },
  ]) +
  coin(128, 178, 36) +
  glint(196, 78, 16);

export default art('ChoosePromo', {
  pictures: {
    square: drawing(1080, 600, square, { maxScale: 1 }),
    urn: symbolDrawing(280, urn),
    coins: icon('money-bag', 150),
    gems: icon('gem-stone', 150),
    booster: icon('rocket', 150),
    club: icon('crown', 150),
    bucks: icon('dollar-banknote', 150),
  },
});
