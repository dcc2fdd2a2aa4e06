import { FRAME, type Tones } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import { songIn } from '../../../assets/faces/song.ts';
import { art, drawing } from '../../../assets/package.ts';
import { bell, mallet, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { worldOf } from '../look/world.art.ts';

const white: Tones = ['#ffffff', '#f0f0f8', '#a8b0c8'];
const red: Tones = ['#ff9a88', '#e83c34', '#8c1018'];

/** A lighthouse, 300 × 300. Its lamp is at 150, 92. */
const tower = (): Svg =>
  solid(
    [
      { d: 'M102 274L118 136H182L198 274Q150 290 102 274z', c: white, soft: 7 },
      { d: 'M114 172L186 172L191 214Q150 224 109 214z', c: red, soft: 5 },
      { d: box(100, 122, 100, 20, 7), c: [FRAME[0], FRAME[1], FRAME[3]], soft: 4 },
      { d: box(116, 62, 68, 62, 8), c: ['#fffde0', '#ffe46a', '#f0a020'], soft: 4 },
      { d: 'M106 66L150 22L194 66z', c: red, soft: 5 },
      { d: oval(150, 20, 9), c: [FRAME[0], FRAME[1], FRAME[3]], soft: 3 },
    ],
    { line: 11 },
  ) +
  each(3, (i) => line(`M${133 + i * 17} 64V122`, '#7a3c08', 4)) +
  path('M136 277V250a14 14 0 0 1 28 0V277Q150 280 136 277z', { fill: '#2a3c6c' });
/** The rock under it, which runs on beyond the screen's lower edge: 1000 × 700. */
const rock = (): Svg => {
  const ledges = [
    [392, 96, 70],
    [552, 78, 66],
    [316, 216, 120],
    [584, 204, 108],
    [440, 286, 150],
    [216, 352, 170],
    [650, 344, 150],
    [330, 452, 190],
    [600, 480, 210],
    [120, 560, 220],
    [440, 610, 240],
    [760, 600, 190],
  ].map(([x, y, wide]) => `M${x} ${y}q${wide! * 0.3} -16 ${wide! * 0.55} -2t${wide! * 0.45} 8`);
  return (
    solid(
      [
        {
          d: 'M392 12Q500 -12 608 12C632 36 624 84 630 120C640 172 704 186 742 232C806 280 792 352 840 400C900 470 960 560 990 720H10C40 560 100 470 160 400C208 352 194 280 258 232C296 186 360 172 370 120C376 84 368 36 392 12z',
          c: ['#7484a8', '#3c4a74', '#182040'],
          soft: 8,
        },
      ],
      { line: 11 },
    ) +
    line(ledges.join(''), '#141a38', 7, { opacity: 0.4 }) +
    line(ledges.join(''), '#a8b8dc', 3, { opacity: 0.4, transform: 'translate(0 6)' })
  );
};
/** Points up from its lower end, 200 × 330. */
const beam = (): Svg =>
  path('M96 326L10 10Q100 -18 190 10L104 326z', {
    fill: lin([
      ['#fffce0', 0, 0.05],
      ['#fff6a0', 0.5, 0.6],
      ['#ffffff', 1, 0.95],
    ]),
  });
/** A porthole that frames a prize. */
const porthole = (): Svg =>
  solid(
    [
      { d: oval(75, 65, 60), c: [FRAME[0], FRAME[1], FRAME[3]], soft: 5 },
      { d: oval(75, 65, 47), c: ['#5ab0e8', '#1c5c9c', '#0c2c5c'], soft: 6 },
    ],
    { line: 9 },
  ) +
  each(8, (i) =>
    path(oval(75 + 53.5 * Math.sin((i * Math.PI) / 4 + 0.4), 65 - 53.5 * Math.cos((i * Math.PI) / 4 + 0.4), 4), { fill: '#8a4a10' }),
  );

/** Sand that the sea has just left. */
const shore = (): Svg =>
  path('M0 52Q95 8 232 26T464 34T612 22V130Q612 150 592 150H20Q0 150 0 130z', { fill: lin(['#fff4c8', '#f0c878', '#c88c48']) }) +
  line('M0 52Q95 8 232 26T464 34T612 22', '#ffffff', 7, { opacity: 0.85 }) +
  at(500, 62, 0.36, noto('spiral-shell'));

export default [
  art('Lighthouse/MainScene', {
    pictures: {
      ...worldOf(700, 'quay', 'navy starlight'),
      tower: drawing(300, 300, tower, { over: 12 }),
      rock: drawing(1000, 700, rock, { over: 8, maxScale: 1 }),
      beam: drawing(200, 330, beam, { maxScale: 1 }),
      porthole: drawing(150, 130, porthole, { over: 8 }),
    },
    songs: { music: songIn('harbour', 700, 96) },
    sounds: {
      tick: effect(0.12, -25, (into) => mallet(into, { note: 84, length: 0.08 })),
      horn: effect(1, -18, (into) => run(into, [60, 67, 72, 79], 0.12, bell)),
    },
  }),
  art('Lighthouse/Reward', {
    pictures: {
      shore: drawing(612, 150, shore, { over: 4, maxScale: 1.5 }),
    },
  }),
];
