import { COLOURS, INK } from '../../../assets/draw/colours.ts';
import { glint, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, poly, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg, within } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import { art, drawing, icon } from '../../../assets/package.ts';

const paper = ['#fffdf0', '#ffe9b8', '#e0a860'];
const inside = ['#d08840', '#a85c28', '#743816'];

/** Open, its flap up, on a field of 420 × 250. */
const back = (): Svg =>
  solid(
    [
      {
        d: poly([
          [14, 112],
          [210, 8],
          [406, 112],
        ]),
        c: paper,
        soft: 5,
      },
      { d: box(10, 104, 400, 138, 16), c: inside, soft: 5, seam: 6 },
    ],
    { line: 10 },
  );
const front = (): Svg =>
  solid(
    [
      { d: 'M10 112L210 156L410 112V226A16 16 0 0 1 394 242H26A16 16 0 0 1 10 226z', c: paper, soft: 6 },
      { d: 'M12 236L184 172H236L408 236Q404 242 394 242H26Q16 242 12 236z', c: ['#fff4d8', '#ffdc9c', '#d89c50'], soft: 4, seam: 5 },
    ],
    { line: 10 },
  ) +
  at(
    170,
    148,
    0.3,
    solid(
      [
        { d: star(128, 128, 12, 122, 100), c: COLOURS.red.slice(0, 3) },
        { d: star(128, 128, 5, 70, 32), c: METAL, seam: 10 },
      ],
      { line: 16 },
    ),
  );

const card = (): Svg => {
  const face = box(8, 8, 324, 198, 24);
  return (
    solid([{ d: face, c: ['#4ce8b8', '#0ca080', '#045a58'], soft: 6 }], { line: 11 }) +
    within(
      face,
      rays(290, 30, 360, 18, '#ffffff', 0.3),
      each(5, (i) => line(`M-20 ${190 - i * 12}Q170 ${130 - i * 12} 360 ${200 - i * 12}`, '#d8fff0', 2, { opacity: 0.35 })),
    ) +
    path(box(62, 8, 26, 198), { fill: '#ffd24a', stroke: INK, 'stroke-width': 4 }) +
    at(30, 60, 0.36, noto('ribbon')) +
    glint(300, 40, 18)
  );
};

export default art('ExternalGiftCards', {
  pictures: {
    'envelope-back': drawing(420, 250, back, { over: 12 }),
    'envelope-front': drawing(420, 250, front, { over: 12 }),
    card: drawing(340, 214, card, { over: 12 }),
    note: icon('dollar-banknote', 96),
  },
});
