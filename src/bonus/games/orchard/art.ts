import { FRAME, type Tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon } from '../../../../assets/package.ts';
import { bell, mallet, pluck, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, hub, lamp, pointer, rim } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';
import { wedges } from './model.ts';

const grounds: Readonly<Record<(typeof wedges)[number], Tones>> = {
  'red-apple': ['#ffc0b0', '#f0503c', '#94160c'],
  lemon: ['#fffbc0', '#ffd82e', '#b87808'],
  grapes: ['#e8c8ff', '#9c54dc', '#461482'],
  'kiwi-fruit': ['#e4ffb0', '#86c83a', '#347010'],
  tangerine: ['#ffe0a8', '#ff982a', '#a84808'],
  blueberries: ['#c0dcff', '#4a84e4', '#143a8c'],
  flag: ['#ffffff', '#f4ecdc', '#b8a488'],
};
const picture = (wedge: (typeof wedges)[number]): Svg => noto(wedge === 'flag' ? 'chequered-flag' : wedge);

/** A crate of fruit, seen from above. */
const crate = (tones: Tones): Svg =>
  solid(
    [
      { d: box(5, 5, 90, 90, 18), c: ['#f8d090', '#c0803c', '#6c3c14'], soft: 4 },
      { d: box(13, 13, 74, 74, 11), c: tones, seam: 4, soft: 3 },
    ],
    { line: 8 },
  );
/** Five reels in a frame. */
const reelSet = (): Svg =>
  solid([{ d: box(4, 4, 142, 92, 14), c: [FRAME[0], FRAME[1], FRAME[3]], soft: 4 }], { line: 8 }) +
  each(5, (i) => path(box(15 + i * 24.5, 15, 22, 70, 4), { fill: lin(['#c8d8f0', '#ffffff', '#c8d8f0']) })) +
  each(15, (i) =>
    path(oval(26 + (i % 5) * 24.5, 28 + Math.floor(i / 5) * 22, 6), { fill: ['#f0503c', '#ffd82e', '#9c54dc', '#86c83a'][(i * 7) % 4]! }),
  );
const wildReel = (): Svg =>
  path(box(0, 0, 22, 70, 4), { fill: lin(['#fff6a0', '#ffb020', '#f05a10']), stroke: '#7a2c04', 'stroke-width': 2 }) +
  at(2, 26, 0.07, noto('glowing-star'));
const fence = (): Svg =>
  solid([{ d: box(6, 6, 568, 608, 34), c: ['#b8ec78', '#6cb83a', '#2c7018'], soft: 8 }], { line: 14 }) +
  each(40, (i) => line(`M${30 + ((i * 173) % 520)} ${34 + ((i * 97) % 550)}q4 -14 8 0`, '#3c8a1c', 4, { opacity: 0.5 }));
const ladder = (): Svg =>
  solid(
    [
      ...[0, 1, 2, 3, 4].map((i) => ({ d: box(8, 7 + i * 17, 32, 8, 3), c: ['#ffe0a0', '#e8a04c', '#94541c'] as Tones })),
      ...[4, 34].map((x) => ({ d: box(x, 0, 10, 90, 4), c: ['#ffe0a0', '#d88c3c', '#7c4014'] as Tones })),
    ],
    { line: 6 },
  );

export default art('BonusOrchard', {
  pictures: {
    ...worldOf(673, 'farm', 'summer sunbeams'),
    disc: drawing(
      600,
      600,
      () =>
        disc(
          wedges.map((wedge) => grounds[wedge]),
          { seam: '#ffffff', on: (i) => at(248, 50, 0.41, picture(wedges[i]!)) },
        ),
      { over: 24, maxScale: 1.5 },
    ),
    rim: drawing(600, 600, () => rim(['#fff0c8', '#d89850', '#9a5c20', '#54280a', '#f0c080'], 24, lamp('#b8ff6a', '#ffe25a'), 34), {
      over: 30,
      maxScale: 1.5,
    }),
    beam: drawing(600, 600, () => beam(wedges.length), { maxScale: 1.5 }),
    hub: drawing(180, 180, () => hub(FRAME, grounds['kiwi-fruit']) + at(36, 34, 0.42, noto('basket')), { over: 12 }),
    pointer: drawing(80, 110, () => pointer(grounds['red-apple'], grounds.lemon), { over: 8 }),
    ...drawEach(grounds, 'crate-', (tones) => drawing(100, 100, () => crate(tones), { over: 8 })),
    ...drawEach(Object.fromEntries(Object.keys(grounds).map((name) => [name, name])), 'fruit-', (name) =>
      icon(name === 'flag' ? 'chequered-flag' : name, 60),
    ),
    fence: drawing(580, 620, fence, { over: 14, maxScale: 1.5 }),
    reels: drawing(150, 100, reelSet, { over: 8 }),
    wild: drawing(22, 70, wildReel, { over: 3 }),
    ladder: drawing(48, 90, ladder, { over: 6 }),
    runner: icon('hedgehog', 150),
    team: icon('rabbit', 130),
    star: icon('glowing-star', 70),
    clover: icon('four-leaf-clover', 70),
  },
  songs: { music: songIn('farm', 673, 122) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 79, length: 0.08 })),
    hop: effect(0.2, -25, (into) => pluck(into, { note: 72, length: 0.12 })),
    climb: effect(0.9, -20, (into) => run(into, [74, 76, 79, 81, 84, 86, 88], 0.07, pluck)),
    stop: effect(0.6, -19, (into) => (thump(into, { level: 0.7 }), run(into, [72, 79], 0.08, bell))),
    gather: effect(0.7, -20, (into) => sparkle(into, 0, 0.5, 8)),
    more: effect(0.9, -18, (into) => run(into, [67, 72, 76, 79], 0.09, bell)),
  },
});
