import { FRAME, INK, type Metal, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, type Drawing, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, hat, mallet, pluck } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, type DiscLook, hub, lamp, middle, pointer, rim, sector } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';
import { onCords } from '../hanging.art.ts';

const [red, gold, blue, green, purple] = (['red', 'gold', 'blue', 'green', 'purple'] as const).map(tones) as [
  Tones,
  Tones,
  Tones,
  Tones,
  Tones,
];
const ivory: Tones = ['#fffdf0', '#f8e4b8', '#c89858'];
const teal: Tones = ['#a8fff0', '#1cc4b8', '#08686c'];
const pink: Tones = ['#ffd0e8', '#ff6ab0', '#b01868'];
const onyx: Tones = ['#6a6478', '#2c2638', '#0c0814'];
const silver: Metal = ['#ffffff', '#ccd6ea', '#7a88a8', '#38425e', '#e4ecf8'];
const bronze: Metal = ['#ffe8b0', '#d89a4a', '#96581c', '#4c2408', '#e8b468'];

/** So many sectors in turn. */
const inTurn = (count: number, ...colours: readonly Tones[]) => Array.from({ length: count }, (_, i) => colours[i % colours.length]!);
const turning = (draw: () => Svg): Drawing => drawing(600, 600, draw, { over: 24, maxScale: 1.5 });
const discOf = (colours: readonly Tones[], look?: DiscLook) => turning(() => disc(colours, look));
const figure = (draw: () => Svg, x: number, y: number, size: number) => at(x - size / 2, y - size / 2, size / 256, draw());
/** A piece of the merry-go-round, on which a pony's pole stands. */
const stand = (): Svg =>
  solid(
    [
      { d: box(24, 210, 208, 34, 14), c: pink, soft: 6 },
      { d: box(44, 190, 168, 30, 12), c: gold, seam: 6, soft: 4 },
    ],
    { line: 10 },
  );
const hubWith = (metal: Metal, face: Tones, draw: () => Svg, size = 108) =>
  drawing(180, 180, () => hub(metal, face) + figure(draw, 90, 90, size), { over: 12 });
const wood = effect(0.12, -25, (into) => mallet(into, { note: 70, length: 0.07 }));
const metal = effect(0.16, -26, (into) => clink(into, { note: 84 }));
const click = effect(0.08, -25, (into) => hat(into, { length: 0.04, band: 3200 }));

// --- a record that plays the win again ----------------------------------------------------------------------------

const record = (): Svg =>
  path(oval(middle, middle, 284), { fill: rad(['#4a4458', '#17121f', '#08050c']) }) +
  disc(inTurn(8, red, teal, ivory, teal), { outer: 244, seam: '#17121f' }) +
  each(9, (i) => line(oval(middle, middle, 112 + i * 19), '#12061a', 1.6, { opacity: 0.35 })) +
  each(3, (i) => line(oval(middle, middle, 256 + i * 9), '#8a84a0', 1.2, { opacity: 0.6 })) +
  each(2, (i) => turn(38 + i * 180, middle, middle, path(sector(9, 282, 70), { fill: '#fff', opacity: 0.13 }))) +
  path(oval(middle, middle, 76), { fill: rad(['#fff4c8', '#ffbe1c', '#d8481c']), stroke: INK, 'stroke-width': 5 }) +
  figure(symbols.notes, middle, middle - 24, 62) +
  path(oval(middle, middle + 22, 9), { fill: INK });
/** The strobe dots of a turntable. */
const platter = (): Svg => rim(silver, 60, (x, y) => path(oval(x, y, 3.6), { fill: '#2a3048' }), 22);
const toneArm = (): Svg =>
  solid(
    [
      { d: 'M88 30H108V250L66 352L48 344L88 244z', c: ['#ffffff', '#b8c4dc', '#5a6888'], dir: [0, 0, 1, 0], soft: 3 },
      { d: box(34, 336, 46, 62, 8), c: red, seam: 6, soft: 4 },
      { d: oval(98, 48, 42), c: ['#ffffff', '#b8c4dc', '#3c4868'], round: true, seam: 6 },
      { d: oval(98, 48, 17), c: gold, round: true, seam: 5 },
    ],
    { line: 11 },
  );

// --- a windmill among the tulips -----------------------------------------------------------------------------------

const sails = (): Svg =>
  each(8, (i) =>
    turn(
      45 * i,
      middle,
      middle,
      ink('M288 300V60H312V300z', 8) +
        path('M292 300V60H308V300z', { fill: lin(['#e8b46a', '#a8642a']) }) +
        solid([{ d: 'M236 34Q300 16 364 34L337 204H263z', c: i % 2 ? pink : ivory, soft: 5 }], { line: 10, drop: false }) +
        each(3, (row) => line(`M${245 + row * 7} ${78 + row * 42}H${355 - row * 7}`, '#7a3c18', 3, { opacity: 0.35 })),
    ),
  );
const tower = (): Svg =>
  path(oval(210, 634, 208, 20), { fill: '#1c4c2c', opacity: 0.45 }) +
  solid([
    { d: 'M118 120H302L356 626Q210 654 64 626z', c: ['#fff8ec', '#f0d8c0', '#b88a78'], dir: [0, 0, 1, 0], soft: 8 },
    { d: 'M100 132Q210 -60 320 132z', c: ['#ff9c8c', '#d83a52', '#801438'], soft: 8, seam: 8 },
    { d: 'M172 640V540Q210 490 248 540V640Q210 642 172 640z', c: ['#9ad8ff', '#2a78c8', '#123c78'], seam: 8 },
    { d: oval(210, 420, 40), c: ['#e89a5a', '#a8582c', '#5c2c14'], seam: 8 },
    { d: oval(210, 420, 27), c: ['#fff8b0', '#ffd86a', '#e89a2c'], seam: 5 },
  ]) +
  line('M210 392V448M182 420H238', '#7a3c1c', 7) + // a window with its light on
  figure(() => noto('tulip'), 60, 610, 110) +
  figure(() => noto('tulip'), 372, 616, 92);

// --- a compass on an old map ---------------------------------------------------------------------------------------

const chart = (): Svg =>
  disc(inTurn(12, ['#fff8dc', '#f4dca4', '#c89850'], ['#f8e8c0', '#e0bc7c', '#a87434']), { seam: '#8a5a24' }) +
  path(star(middle, middle, 4, 150, 34, -90), { fill: lin(['#f0705a', '#a81c30']), stroke: INK, 'stroke-width': 5 }) +
  path(star(middle, middle, 4, 112, 34, -45), { fill: lin(['#3a6cc0', '#142c6c']), stroke: INK, 'stroke-width': 5 });
const needle = (): Svg =>
  solid(
    [
      { d: 'M300 96L332 300H268z', c: red, soft: 5 },
      { d: 'M300 480L332 300H268z', c: ['#ffffff', '#c8d4e8', '#5c6c90'], soft: 5, seam: 5 },
      { d: oval(300, 300, 34), c: gold, round: true, seam: 7 },
    ],
    { line: 12 },
  );

// --- the tower clock, and the window behind the bells --------------------------------------------------------------

const dial = (): Svg =>
  disc(inTurn(6, ['#e8f4ff', '#a8cce8', '#5080b0'], ['#fffdf0', '#f4e4c0', '#c09858']), { seam: '#8a5a24' }) +
  each(60, (i) => turn(6 * i, middle, middle, path(box(298, 24, 4, i % 5 ? 8 : 18), { fill: '#4a2c18' }))) +
  metalEdge(oval(middle, middle, 96), 8, bronze);
/** So short that it leaves what stands in the sectors free. */
const hand = (): Svg =>
  solid(
    [
      { d: 'M292 340V252H266L300 188L334 252H308V340z', c: ['#6a5a8c', '#2c1c4c', '#120624'], soft: 4 },
      { d: oval(300, 300, 30), c: gold, round: true, seam: 6 },
    ],
    { line: 9 },
  );
/** Glass in lead, as in the window of a bell tower. */
const rose = (): Svg => {
  const glass = [red, blue, gold, purple, green] as const;
  return (
    disc(inTurn(10, ...glass), { seam: '#1c1030' }) +
    each(10, (i) =>
      turn(
        36 * i,
        middle,
        middle,
        path('M300 300Q246 236 300 178Q354 236 300 300z', {
          fill: lin([glass[(i + 2) % 5]![0], glass[(i + 2) % 5]![1]]),
          stroke: '#1c1030',
          'stroke-width': 5,
        }),
      ),
    ) +
    each(10, (i) =>
      turn(36 * i + 18, middle, middle, path(oval(300, 46, 15), { fill: rad(['#fff', '#ffe25a']), stroke: '#1c1030', 'stroke-width': 4 })),
    ) +
    path(oval(middle, middle, 282), {
      fill: rad([
        ['#fffbd0', 0, 0.65],
        ['#ffe9a0', 0.5, 0.12],
        ['#fff', 1, 0],
      ]),
    })
  );
};

// --- the gamble on green baize -------------------------------------------------------------------------------------

const roulette = (): Svg =>
  path(oval(middle, middle, 284), { fill: rad(['#a8642a', '#5c2c0c']) }) +
  disc(inTurn(16, red, onyx), { outer: 268, seam: '#e8b46a', on: (i) => figure(i % 2 ? symbols.dice : symbols.crown, middle, 74, 58) }) +
  path(oval(middle, middle, 168), { fill: rad(['#d88a3c', '#6a3410']), stroke: '#ffcf3f', 'stroke-width': 7 }) +
  path(star(middle, middle, 8, 150, 60), { fill: lin(['#ffe8a0', '#a85c14']), opacity: 0.6 });

// --- a reel of film ------------------------------------------------------------------------------------------------

const filmReel = (): Svg =>
  disc(inTurn(8, ['#ff8a9c', '#c8284c', '#5c0a24'], ['#9a8af0', '#5038b0', '#1c1058']), { seam: '#ffe9a0' }) +
  each(8, (i) =>
    turn(45 * i, middle, middle, path(oval(middle, 112, 56), { fill: rad(['#fffdf0', '#f8dca0']), stroke: INK, 'stroke-width': 6 })),
  );
const can = (): Svg =>
  solid([
    { d: oval(128, 136, 112), c: ['#ffffff', '#b8c0d8', '#4c5674'], soft: 6 },
    { d: oval(128, 130, 84), c: ['#f4f6ff', '#98a2c0', '#5c6686'], soft: 4, seam: 5 },
    { d: oval(128, 128, 46), c: ['#fffdf0', '#f8dca0', '#c89858'], soft: 3, seam: 5 },
  ]);

export default [
  art('BonusEpisodes', {
    pictures: {
      ...worldOf(643, 'stage', 'burgundy candlelight', { isNear: true }),
      disc: turning(filmReel),
      rim: turning(() => rim(silver, 24, lamp('#fffbe0', '#ffd24a'), 30)),
      beam: turning(() => beam(8)),
      hub: hubWith(silver, onyx, () => noto('clapper-board'), 112),
      pointer: drawing(80, 110, () => pointer(gold, red), { over: 8 }),
      can: symbolDrawing(160, can),
      hero: icon('film-projector', 290),
      popcorn: icon('popcorn', 170),
    },
    songs: { music: songIn('stage', 643, 124) },
    sounds: { tick: click },
  }),
  art('BonusMajor', {
    pictures: {
      ...worldOf(683, 'fair', 'violet night'),
      disc: discOf([gold, purple, pink, purple, teal, gold, purple, teal, purple, pink], {
        on: (i) => (i % 5 ? '' : figure(symbols.major, middle, 142, 96)),
      }),
      rim: turning(() => rim(FRAME, 20, lamp('#ff9ad0', '#8ff0ff', '#ffe25a'), 32)),
      beam: turning(() => beam(10)),
      hub: hubWith(FRAME, purple, () => noto('performing-arts'), 116),
      pointer: drawing(80, 110, () => pointer(pink, teal), { over: 8 }),
      hero: symbolDrawing(290, symbols.major),
    },
    songs: { music: songIn('fair', 683, 130) },
    sounds: { tick: metal },
  }),
  art('BonusRecord', {
    pictures: {
      ...worldOf(597, 'kitchen', 'crimson night'),
      disc: turning(record),
      rim: turning(platter),
      beam: turning(() => beam(8)),
      pointer: drawing(150, 410, toneArm, { over: 12 }),
      hero: symbolDrawing(290, () => noto('radio')),
      burger: icon('hamburger', 190),
      shake: icon('cup-with-straw', 190),
    },
    songs: { music: songIn('kitchen', 597, 138) },
    sounds: { tick: click },
  }),
  art('BonusWindmill', {
    pictures: {
      ...worldOf(321, 'meadow', 'pink dawn'),
      disc: turning(sails),
      rim: turning(() => line(oval(middle, middle, 214), '#7a3c18', 12) + line(oval(middle, middle, 214), '#f0c07a', 6)),
      beam: turning(() => beam(8)),
      tower: drawing(420, 650, tower, { over: 16, maxScale: 1.5 }),
      hub: hubWith(bronze, pink, () => noto('puzzle-piece')),
      pointer: drawing(80, 110, () => pointer(green, pink), { over: 8 }),
      hero: icon('puzzle-piece', 290),
      piece: icon('puzzle-piece', 72),
    },
    songs: { music: songIn('meadow', 321, 96) },
    sounds: { tick: wood },
  }),
  art('BonusCompass', {
    pictures: {
      ...worldOf(516, 'harbour', 'navy starlight'),
      disc: turning(chart),
      needle: turning(needle),
      rim: turning(() => rim(FRAME, 12, lamp('#8ad0ff', '#ffe25a'), 30)),
      beam: turning(() => beam(12)),
      anchor: symbolDrawing(150, symbols.anchor),
      hero: icon('compass', 290),
      scroll: icon('scroll', 200),
    },
    songs: { music: songIn('harbour', 516, 104) },
    sounds: { tick: metal },
  }),
  art('BonusBelfry', {
    pictures: {
      ...worldOf(502, 'village', 'golden sunset'),
      ...onCords,
      dial: turning(dial),
      hand: turning(hand),
      'dial-rim': turning(() =>
        rim(bronze, 12, (x, y) => ink(oval(x, y, 10), 4) + path(oval(x, y, 9), { fill: rad(['#fff6b8', '#d98a10']) }), 34),
      ),
      'dial-beam': turning(() => beam(6)),
      disc: turning(rose),
      rim: turning(() =>
        rim(silver, 10, (x, y) => path(poly(ring(x, y, 4, 13)), { fill: lin(FRAME), stroke: INK, 'stroke-width': 3 }), 30),
      ),
      beam: turning(() => beam(10)),
      pointer: drawing(80, 110, () => figure(symbols.bell, 40, 52, 104), { over: 10 }),
      hero: symbolDrawing(290, symbols.bell),
      bell: symbolDrawing(110, symbols.bell),
      dove: icon('dove', 230),
      clock: icon('mantelpiece-clock', 230),
      candle: icon('candle', 230),
      key: icon('old-key', 230),
      mission: icon('scroll', 230),
    },
    songs: { music: songIn('village', 502, 92) },
    sounds: {
      tick: effect(0.2, -24, (into) => mallet(into, { note: 79, length: 0.12 })),
      toll: effect(2.2, -17, (into) => (bell(into, { note: 55, length: 2 }), bell(into, { note: 62, length: 1.8, at: 0.04 }))),
    },
  }),
  art('WheelGameModule', {
    pictures: {
      ...worldOf(543, 'vault', 'green lamplight'),
      disc: turning(roulette),
      rim: turning(() => rim(FRAME, 24, lamp('#ff9c8c', '#ffe25a'), 30)),
      beam: turning(() => beam(16)),
      pointer: drawing(80, 110, () => pointer(gold, green), { over: 8 }),
      hero: icon('game-die', 290),
      die: icon('game-die', 200),
      item_0: symbolDrawing(128, symbols.crown),
      item_1: symbolDrawing(128, symbols.dice),
      chip: drawing(
        96,
        96,
        () =>
          ink(oval(48, 48, 43), 6) +
          path(oval(48, 48, 43), { fill: lin(red) }) +
          each(8, (i) => turn(45 * i, 48, 48, path(box(42, 6, 12, 12, 2), { fill: '#fff' }))) +
          path(oval(48, 48, 26), { fill: lin(gold) }),
      ),
    },
    songs: { music: songIn('vault', 543, 118) },
    sounds: {
      tick: metal,
      lost: effect(
        1.6,
        -20,
        (into) => (mallet(into, { note: 67 }), mallet(into, { note: 63, at: 0.16 }), mallet(into, { note: 58, at: 0.32 })),
      ),
    },
  }),
  art('MultiWheel/Ponies', {
    pictures: {
      ...worldOf(575, 'fair', 'rose sunset'),
      disc: discOf(inTurn(10, pink, ivory), { on: (i) => (i % 2 ? '' : figure(() => noto('ribbon'), middle, 146, 46)) }),
      rim: turning(() => rim(FRAME, 20, lamp('#ff9ad0', '#fffbe0'), 34)),
      beam: turning(() => beam(10)),
      hub: hubWith(FRAME, pink, () => noto('carousel-horse'), 124),
      pointer: drawing(80, 110, () => pointer(pink, gold), { over: 8 }),
      hero: icon('carousel-horse', 290),
      horse: icon('carousel-horse', 230),
      stand: symbolDrawing(230, stand),
      lollipop: icon('lollipop', 150),
    },
    songs: { music: songIn('fair', 575, 126) },
    sounds: { tick: wood },
  }),
  art('MultiWheel/Countdown', {
    pictures: {
      ...worldOf(614, 'space', 'royal blue'),
      disc: discOf(inTurn(12, blue, onyx, purple), { seam: '#8fe6ff' }),
      'disc-super': discOf(inTurn(12, red, onyx, gold), { seam: '#ffe25a' }),
      rim: turning(() => rim(silver, 12, lamp('#8fe6ff', '#ff5a6c'), 36)),
      beam: turning(() => beam(12)),
      hub: hubWith(silver, blue, () => noto('rocket'), 116),
      pointer: drawing(80, 110, () => pointer(['#ffffff', '#c8d4e8', '#5c6c90'], red), { over: 8 }),
      hero: icon('rocket', 290),
      satellite: icon('satellite', 190),
    },
    songs: { music: songIn('space', 614, 122) },
    sounds: { tick: metal },
  }),
  art('MultiWheel/Sundial', {
    pictures: {
      ...worldOf(670, 'desert', 'golden afternoon'),
      disc: discOf(inTurn(8, ['#fff4c8', '#f0b84a', '#a8601c'], teal), {
        seam: '#7a3c10',
        on: () => line('M300 96V120M280 108H320', '#7a3c10', 5, { opacity: 0.4 }),
      }),
      rim: turning(() => rim(bronze, 8, (x, y) => path(poly(ring(x, y, 3, 18)), { fill: lin(teal), stroke: INK, 'stroke-width': 4 }), 40)),
      beam: turning(() => beam(8)),
      hub: hubWith(bronze, teal, () => noto('beetle'), 116),
      pointer: drawing(80, 110, () => pointer(gold, blue), { over: 8 }),
      hero: icon('beetle', 290),
      cat: icon('black-cat', 220),
      snake: icon('snake', 180),
    },
    songs: { music: songIn('desert', 670, 100) },
    sounds: {
      tick: effect(0.14, -25, (into) => pluck(into, { note: 72, length: 0.1 })),
    },
  }),
];
