import { COLOURS, INK } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { coin, heaps, METAL } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';

/** Velvet in folds under a scalloped border with a gold hem. */
function curtain(): Svg {
  const folds = each(14, (i) =>
    path(box(i * 70, 0, 71, 560), { fill: lin(['#d42458', '#8c0c38', '#4c0422', '#a81446'], [0, 0, 1, 0]), opacity: 0.85 }),
  );
  const hem = each(10, (i) =>
    solid([{ d: `M${i * 98} 0H${i * 98 + 98}V54Q${i * 98 + 49} 112 ${i * 98} 54z`, c: ['#ff5a86', '#c8184c', '#7a0830'], soft: 4 }], {
      line: 5,
    }),
  );
  const fringe = each(10, (i) =>
    path(`M${i * 98} 52Q${i * 98 + 49} 110 ${i * 98 + 98} 52V62Q${i * 98 + 49} 122 ${i * 98} 62z`, { fill: lin(METAL) }),
  );
  return folds + hem + fringe;
}

/** A reel of film behind a clapper, popcorn, and what there is to win. */
function cinema(): Svg {
  const reel = solid([{ d: oval(190, 150, 128), c: ['#8fb4ff', '#3a62d0', '#182a7c'], round: true, soft: 8 }]);
  const holes = each(5, (i) => turn(i * 72, 190, 150, path(oval(190, 78, 33), { fill: '#0e1650', stroke: INK, 'stroke-width': 6 })));
  const board = turn(
    -8,
    260,
    260,
    solid([
      { d: box(130, 190, 260, 166, 16), c: ['#5a4c88', '#30265c', '#181238'], gloss: [box(146, 204, 226, 20, 10)] },
      { d: box(130, 156, 260, 42, 10), c: ['#ffffff', '#e4e0f4', '#a8a0c8'], seam: 7 },
    ]) +
      within(
        box(130, 156, 260, 42, 10),
        each(5, (i) =>
          path(
            poly([
              [140 + i * 56, 156],
              [168 + i * 56, 156],
              [150 + i * 56, 198],
              [122 + i * 56, 198],
            ]),
            { fill: INK },
          ),
        ),
      ),
    solid([{ d: 'M226 232L306 274L226 316z', c: METAL, soft: 4 }], { line: 9 }),
  );
  return (
    reel +
    holes +
    coin(190, 150, 30) +
    board +
    at(330, 130, 0.82, noto('popcorn')) +
    at(20, 268, 1.05, heaps[3]!()) +
    at(250, 312, 0.8, heaps[2]!()) +
    glint(110, 70, 22)
  );
}

const play = () =>
  solid(
    [
      { d: oval(32, 32, 27), c: ['#ffffff', '#e8fff0', '#a8e0b8'] },
      { d: 'M25 18L47 32L25 46z', c: COLOURS.green.slice(1), soft: 1, high: 0 },
    ],
    { line: 5 },
  );

export default art('Ads/Popup/PO', {
  pictures: {
    curtain: drawing(980, 560, curtain, { maxScale: 1 }),
    cinema: drawing(520, 480, cinema, { over: 24 }),
    play: drawing(64, 64, play, { over: 6 }),
  },
});
