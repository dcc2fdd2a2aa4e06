import type { Tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, hat, mallet, reed, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const gold: Tones = ['#fff6b8', '#ffb928', '#a85406'];
const wheelAt = (x: number) => [
  { d: oval(x, 146, 24), c: ['#8a8498', '#4a4458', '#1c1828'] as Tones, seam: 6 },
  { d: oval(x, 146, 9), c: gold, round: true as const, seam: 4 },
];
const wagon = (): Svg =>
  solid(
    [
      { d: box(-8, 118, 216, 14, 5), c: ['#8a8498', '#4a4458', '#1c1828'] },
      { d: 'M12 24H188L176 126H24z', c: ['#ff9c7c', '#d8402c', '#741008'], soft: 7 },
      { d: box(4, 16, 192, 20, 8), c: gold, seam: 6, soft: 4 },
      ...wheelAt(52),
      ...wheelAt(148),
    ],
    { line: 10 },
  );
const rails = (): Svg =>
  each(22, (i) => path(box(6 + i * 39, 22, 20, 34, 4), { fill: '#6a3c20' })) +
  path(box(0, 14, 850, 9, 3), { fill: '#c8d0e0' }) +
  path(box(0, 22, 850, 4, 2), { fill: '#5a6480' });
/** Near ground on which the rails lie, down to the lower edge of any screen. */
const bank = (): Svg =>
  path('M0 12Q110 0 230 7T440 9T660 5T850 12V280H0z', { fill: lin(['#c8703c', ['#9c4c2c', 0.2], ['#6c3020', 0.6], '#4a1e1a']) }) +
  each(14, (i) => {
    const [x, y] = [30 + i * 61, 62 + ((i * 67) % 180)];
    return path(oval(x, y, 10 + (i % 3) * 5, 3 + (i % 3)), { fill: i % 2 ? '#e08a50' : '#3c1614', opacity: 0.3 });
  });

const tower = (): Svg =>
  solid(
    [
      { d: box(30, 8, 90, 622, 18), c: ['#8a6aff', '#4c24c8', '#200c6c'], dir: [0, 0, 1, 0], soft: 7 },
      { d: box(62, 26, 26, 586, 10), c: ['#1c0c48', '#2c1864'], seam: 5, soft: 3 },
      { d: box(4, 608, 142, 38, 12), c: gold, seam: 8 },
    ],
    { line: 12 },
  ) + each(24, (i) => path(oval(i % 2 ? 46 : 104, 34 + Math.floor(i / 2) * 49, 6), { fill: i % 4 < 2 ? '#fff6a0' : '#ff8ad8' }));
const puck = (): Svg =>
  solid([{ d: box(4, 8, 66, 34, 14), c: ['#ffffff', '#ff8ab0', '#c81c5c'], round: true, soft: 5 }], { line: 8 }) +
  line('M14 16H60', '#ffffff', 4, { opacity: 0.7 });

const wood: Tones = ['#f0c080', '#b87838', '#6a3c14'];
const fur: Tones = ['#b8826c', '#8a5a4a', '#54302a'];
const shirt: Tones = ['#ff9c8c', '#f2344a', '#8a0c30'];
const strongman = (): Svg =>
  solid([
    { d: box(64, 296, 60, 94, 24), c: fur },
    { d: box(136, 296, 60, 94, 24), c: fur },
    { d: 'M70 186C8 196 0 258 46 300L74 272C56 250 62 236 92 226z', c: fur, seam: 6 },
    { d: 'M52 252C52 190 84 164 130 164C176 164 208 190 208 252V296Q208 336 130 336Q52 336 52 296z', c: fur, seam: 6, soft: 8 },
    { d: 'M76 186L98 176Q130 232 162 176L184 186V230L208 258V300Q208 340 130 340Q52 340 52 300V258L76 230z', c: shirt, seam: 6, soft: 8 },
    { d: box(48, 284, 164, 28, 10), c: gold, seam: 6, soft: 4 },
    { d: oval(130, 298, 22), c: gold, round: true, seam: 6 },
  ]) + at(38, 4, 0.72, noto('bear'));
/** His arm, from the shoulder at the lower left, with what it swings. */
const hammer = (): Svg => {
  const transform = 'rotate(12 84 226)';
  return (
    solid([
      { d: box(76, 60, 17, 214, 8), c: wood, transform },
      { d: box(24, 12, 120, 76, 16), c: shirt, transform, seam: 6, soft: 8 },
      { d: box(34, 8, 18, 84, 6), c: gold, transform, seam: 5, soft: 4 },
      { d: box(116, 8, 18, 84, 6), c: gold, transform, seam: 5, soft: 4 },
    ]) +
    solid([
      { d: 'M-22 284Q10 226 70 206L100 240Q50 262 24 314Q-16 322 -22 284z', c: fur },
      { d: oval(86, 226, 28), c: fur, round: true, seam: 6 },
    ])
  );
};

const cloths: readonly Tones[] = [
  ['#8ae0ff', '#2c98e0', '#0c4c94'],
  ['#ffa890', '#e8442c', '#8c140c'],
  ['#ffb0e0', '#e04ca8', '#7c1460'],
  ['#c8f090', '#5cb830', '#246c10'],
];
/** Strips of cloth, every second one white, with a round hem. */
function awning(x: number, y: number, width: number, height: number, cloth: Tones, strips: number) {
  const [upper, lower] = [(width * 0.84) / strips, width / strips];
  return Array.from({ length: strips }, (_, i) => ({
    d: `M${x + width * 0.08 + i * upper} ${y}h${upper}L${x + (i + 1) * lower} ${y + height * 0.75}q${-lower / 2} ${height * 0.5} ${-lower} 0z`,
    c: i % 2 ? (['#ffffff', '#f4ecff', '#b8a8d0'] as Tones) : cloth,
    soft: 4,
  }));
}
const dark = ['#5c3870', '#2c1440'];
const wall = (): Svg =>
  solid(
    [
      { d: box(14, 0, 772, 320, 4), c: dark },
      { d: box(0, 0, 30, 320, 6), c: wood },
      { d: box(770, 0, 30, 320, 6), c: wood },
    ],
    { line: 10 },
  );
/** What hangs from the counter to the ground. */
const cloth = (tones: Tones): Svg =>
  solid([{ d: box(0, 0, 400, 140, 8), c: tones, soft: 8 }], { line: 6 }) +
  each(9, (i) => line(`M${40 + i * 40} 12V134`, i % 2 ? '#ffffff' : tones[2], 5, { opacity: 0.35 }));
const stall = (cloth: Tones): Svg =>
  solid(
    [
      { d: box(38, 80, 180, 108, 4), c: dark },
      { d: box(26, 70, 18, 182, 5), c: wood },
      { d: box(212, 70, 18, 182, 5), c: wood },
      { d: box(16, 176, 224, 62, 12), c: cloth, soft: 7, seam: 8 },
      { d: box(8, 168, 240, 22, 8), c: wood, soft: 5, seam: 6 },
      ...awning(8, 14, 240, 84, cloth, 7),
    ],
    { line: 10 },
  );

export default [
  art('RoundFete', {
    pictures: {
      ...worldOf(645, 'village', 'summer sunbeams', { horizon: 'highest', isNear: false }),
      ...Object.fromEntries(
        cloths.flatMap((tones, i) => [
          [`stall-${i}`, symbolDrawing(270, () => stall(tones))],
          [`cloth-${i}`, drawing(400, 140, () => cloth(tones), { over: 10 })],
          [`awning-${i}`, drawing(900, 150, () => solid(awning(0, 0, 900, 150, tones, 13), { line: 10 }), { over: 14 })],
        ]),
      ),
      ...Object.fromEntries(['duck', 'canned-food', 'pinata', 'top-hat'].map((name, i) => [`thing-${i}`, icon(name, 196)])),
      wall: drawing(800, 320, wall, { over: 14 }),
      counter: drawing(860, 90, () => solid([{ d: box(0, 8, 860, 74, 16), c: wood, soft: 8 }], { line: 10 }), { over: 14 }),
      ticket: icon('admission-tickets', 90),
      lose: icon('leaf-fluttering-in-wind', 160),
      bear: icon('teddy-bear', 290),
    },
    songs: { music: songIn('village', 645, 116) },
    sounds: {
      opens: effect(0.8, -20, (into) => run(into, [72, 76, 79], 0.09, bell)),
      lose: effect(0.8, -20, (into) => reed(into, { note: 62, to: 55, length: 0.5 })),
    },
  }),
  art('RoundExpress', {
    pictures: {
      ...worldOf(709, 'canyon', 'copper sunset', { isNear: true }),
      wagon: drawing(200, 172, wagon, { over: 16 }),
      engine: icon('locomotive', 290),
      rails: drawing(850, 60, rails, { over: 2 }),
      bank: drawing(850, 280, bank, { maxScale: 1.5 }),
    },
    songs: { music: songIn('canyon', 709, 128) },
    sounds: {
      chug: effect(1.2, -24, (into) =>
        [0, 1, 2, 3, 4, 5].forEach((i) => hat(into, { at: i * 0.19, length: 0.1, band: i % 2 ? 1800 : 2600 })),
      ),
      brake: effect(1.2, -22, (into) => reed(into, { note: 92, to: 84, length: 1, tremolo: [30, 0.4] })),
    },
  }),
  art('RoundStriker', {
    pictures: {
      ...worldOf(372, 'fair', 'magenta dusk'),
      tower: drawing(150, 650, tower, { over: 14, maxScale: 1.5 }),
      puck: drawing(74, 50, puck, { over: 6 }),
      bell: icon('bellhop-bell', 150),
      strongman: drawing(260, 400, strongman, { over: 16, maxScale: 1.5 }),
      hammer: drawing(180, 300, hammer, { over: 40, maxScale: 1.5 }),
      ...Object.fromEntries((['grand', 'major', 'minor', 'mini'] as const).map((name) => [name, symbolDrawing(300, symbols[name])])),
    },
    songs: { music: songIn('fair', 373, 122) },
    sounds: {
      thud: effect(0.4, -17, (into) => (thump(into, { note: 62, to: 50, length: 0.2 }), mallet(into, { note: 72, level: 0.6 }))),
      ...Object.fromEntries(
        [0, 1, 2, 3].map((i) => [`bell-${i}`, effect(1, -18, (into) => run(into, [88 - i * 4, 88 - i * 4], 0.12, bell))]),
      ),
    },
  }),
];
