import { COLOURS, FRAME, type Metal, type Tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon } from '../../../../assets/package.ts';
import { mallet, pluck, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, hub, pointer, rim, sector } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';

const cheese: Tones = ['#fff0a0', '#ffce4a', '#d88a18'];
const sauce: Tones = ['#ffb08a', '#f07038', '#a83210'];
const crust: Metal = ['#ffe2a8', '#e8a850', '#b86c20', '#743a0c', '#f8c878'];
const red: Tones = ['#ff9a8a', '#e0382c', '#8c1010'];
const toppings = ['mushroom', 'tomato', 'olive', 'herb'];

const slices = (): Svg =>
  disc(
    Array.from({ length: 10 }, (_, i) => (i % 2 ? sauce : cheese)),
    {
      seam: '#a85414',
      on: (i) => at(278, 166, 0.17, noto(toppings[i % 4]!)) + at(284, 118, 0.17, noto(toppings[(i + 1) % 4]!)),
    },
  );
/** The plate beneath an eaten slice. */
const gap = (): Svg => path(sector(10, 282), { fill: rad(['#ffffff', '#cfd8e4'], [0.5, 0, 1]), stroke: '#8898ac', 'stroke-width': 4 });

/** A recipe of 150 × 190 on checked paper. */
const recipe = (paper: Tones, inner: Svg): Svg => solid([{ d: box(6, 6, 138, 178, 14), c: paper, soft: 5 }], { line: 10 }) + inner;
const back = (): Svg =>
  recipe(
    ['#ffffff', '#fff4e8', '#e0c8b0'],
    each(20, (i) =>
      path(box(20 + (i % 4) * 28, 22 + Math.floor(i / 4) * 30, 27, 29), {
        fill: (i + Math.floor(i / 4)) % 2 ? '#e0382c' : '#fff4e8',
        opacity: 0.9,
      }),
    ) +
      path(oval(75, 95, 40), { fill: lin(['#ffffff', '#ffe0c0']), stroke: '#8c1010', 'stroke-width': 5 }) +
      at(45, 64, 0.235, noto('pizza')),
  );
/** What each recipe does, as a picture. */
const fronts = {
  DUPLICATE_BEST: [COLOURS.gold.slice(0, 3), 'cheese-wedge'],
  NEW_SLICE: [COLOURS.green.slice(0, 3), 'pizza'],
  PLUS_TWO_SPINS: [COLOURS.blue.slice(0, 3), 'fire'],
  REMOVE_BAD: [COLOURS.red.slice(0, 3), 'olive'],
} as const;

export default art('BonusPizza', {
  pictures: {
    ...worldOf(681, 'kitchen', 'amber lamplight'),
    disc: drawing(600, 600, slices, { over: 24, maxScale: 1.5 }),
    gap: drawing(600, 600, gap, { maxScale: 1 }),
    rim: drawing(600, 600, () => rim(crust, 30, (x, y, i) => path(oval(x, y, 5 + (i % 3) * 2, 4), { fill: '#743a0c', opacity: 0.4 }), 40), {
      over: 30,
      maxScale: 1.5,
    }),
    beam: drawing(600, 600, () => beam(10), { maxScale: 1.5 }),
    hub: drawing(180, 180, () => hub(crust, red) + at(36, 34, 0.42, noto('tomato')), { over: 12 }),
    pointer: drawing(80, 110, () => pointer(red, cheese), { over: 8 }),
    back: drawing(150, 190, back, { over: 12 }),
    ...drawEach(fronts, 'front-', ([face, name]) =>
      drawing(
        150,
        190,
        () =>
          recipe(
            face as unknown as Tones,
            path(box(18, 18, 114, 120, 10), { fill: '#fffaf0', opacity: 0.85 }) + at(29, 32, 0.36, noto(name)),
          ),
        { over: 12 },
      ),
    ),
    cloth: drawing(
      640,
      480,
      () =>
        solid([{ d: box(8, 8, 624, 464, 30), c: ['#fff8f0', '#f4e4d4', '#c8a48c'], soft: 6 }], { line: 12 }) +
        each(12, (i) => line(`M${60 + i * 47} 22V458`, '#e0382c', 16, { opacity: 0.22 })) +
        each(9, (i) => line(`M22 ${52 + i * 47}H618`, '#e0382c', 16, { opacity: 0.22 })),
      { over: 14, maxScale: 1.5 },
    ),
    cook: icon('woman-cook-medium-light-skin-tone', 290),
    crown: icon('crown', 150),
    pizza: icon('pizza', 250),
    trim: drawing(180, 180, () => hub(FRAME, cheese) + at(36, 32, 0.42, noto('crown')), { over: 12 }),
  },
  songs: { music: songIn('kitchen', 681, 116) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 74, length: 0.08 })),
    card: effect(0.4, -21, (into) => (thump(into, { level: 0.4 }), pluck(into, { note: 76, at: 0.05 }))),
    serve: effect(0.9, -18, (into) => run(into, [67, 71, 74, 79], 0.08, mallet)),
  },
});
