/*
 * Draws the pictures and builds the sounds of four bonus rounds: a genie, a dive, piggy banks and
 * coconuts. Small functions return SVG strings, put together from shared shapes, and the exported
 * packages hand them over with their sizes beside icons, worlds and songs. Parts joined later are
 * painted over earlier ones, so the order in each sum matters. Scattered details are computed from
 * their index instead of at random, so a drawing comes out the same each time. Scenes refer to a
 * picture by package and key, as in `RoundGenie/purse-open`, so a renamed key must change there
 * too.
 */
import { FRAME, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, round2 as n, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { chest, heaps } from '../../../../assets/draw/treasure.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { brass, clink, hat, mallet, pluck, reed, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { onCords } from '../../games/hanging.art.ts';
import { onShelves } from '../../look/shelf.art.ts';
import { worldOf } from '../../look/world.art.ts';

// --- a genie -------------------------------------------------------------------------------------------------------

const velvet: Tones = ['#ffb0c8', '#d8345c', '#7a0c34'];
/**
 * The bag comes first, then its frilled neck, then the band that hides the seam between them. The
 * heap is added after the whole solid, so it lies in front of the velvet. `FRAME` is cut to its
 * first three colours, as many as `velvet` has.
 */
const purse = (): Svg =>
  solid([
    { d: 'M92 78C40 110 22 176 44 212Q60 238 128 238Q196 238 212 212C234 176 216 110 164 78z', c: velvet, round: true, soft: 8 },
    { d: 'M82 44Q104 60 128 44Q152 60 174 44L164 84H92z', c: velvet, soft: 5, seam: 6 },
    { d: box(82, 74, 92, 20, 9), c: FRAME.slice(0, 3), seam: 6, soft: 4 },
  ]) + at(84, 124, 0.34, heaps[0]!());
/**
 * The glow has to come first to stay behind. Scaling the purse by 0.84 and shifting it by 20 keeps
 * its middle in place: 128 * 0.84 + 20 is about 128. The second heap comes last and covers the
 * lower part of the purse.
 */
const spilling = (): Svg => halo(128, 120, 120, '#ffe46a', 0.8) + at(20, 4, 0.84, purse()) + at(26, 96, 0.8, heaps[3]!());
const smoke = (): Svg =>
  halo(128, 96, 126, '#ff8af0', 0.9) +
  at(24, 70, 0.82, symbols.lamp()) +
  at(48, -6, 0.62, heaps[4]!()) +
  glint(60, 40, 22) +
  glint(204, 70, 16);

// --- a dive --------------------------------------------------------------------------------------------------------

const water = (): Svg =>
  path('M0 46Q40 16 80 46T160 46T240 46T320 46T400 46T480 46T560 46T640 46V400H0z', {
    fill: lin([
      ['#5ae0f0', 0],
      ['#1c84c8', 0.4],
      ['#0a2c6c', 1],
    ]),
  }) +
  line('M0 46Q40 16 80 46T160 46T240 46T320 46T400 46T480 46T560 46T640 46', '#d8ffff', 6, { opacity: 0.9 }) +
  each(12, (i) => path(oval((i * 137) % 630, 110 + ((i * 83) % 250), 4 + (i % 4) * 2), { fill: '#ffffff', opacity: 0.3 }));
/** A dune that runs out into the sea. */
const beach = (): Svg =>
  path('M0 190Q60 74 180 48Q330 18 440 70Q530 114 580 190z', {
    fill: lin([
      ['#fff6cc', 0, 1],
      ['#f4cf88', 0.42, 1],
      ['#7ac8c0', 0.75, 0.6],
      ['#2a9cc8', 1, 0],
    ]),
  }) +
  at(388, 78, 0.2, noto('spiral-shell')) +
  at(72, 96, 0.2, noto('crab'));
/** Rises out of the depths below the sunken chest, and is lost in them. */
const seabed = (): Svg =>
  path('M0 340Q40 150 130 70Q210 8 330 12Q470 16 540 110Q610 200 640 340z', {
    fill: lin([
      ['#6ab0a8', 0, 1],
      ['#2c6c84', 0.3, 0.95],
      ['#103c64', 0.65, 0.6],
      ['#04184c', 1, 0],
    ]),
  });
/**
 * Tones from light to dark that replace the chest's usual colours, so that it seems to lie under
 * water.
 */
const reef: readonly string[] = ['#8ac8c0', '#2c8494', '#0c3c54'];
/**
 * Returns a function, because `symbolDrawing` takes one that draws; `open` is settled beforehand.
 * The five pebbles stand at x 40, 84, 128, 172 and 216, evenly about the middle at 128. Their y
 * alternates between 232 and 222, and the fourth takes the first of the three colours again.
 */
const sunken = (open: boolean) => (): Svg =>
  at(0, 0, 1, chest(open, reef)) +
  each(5, (i) =>
    path(oval(40 + i * 44, 232 - (i % 2) * 10, 13, 7), { fill: ['#ff8ab4', '#ffd86a', '#8af0a0'][i % 3]!, stroke: INK, 'stroke-width': 4 }),
  );

// --- piggy banks ---------------------------------------------------------------------------------------------------

const pink: Tones = ['#ffd8ec', '#ff8ac0', '#b83c7c'];
/**
 * Drawn for a box of 140 by 122 with its middle at x 70, so paired parts mirror each other: the
 * eyes at 38 and 102, the nostrils at 62 and 78. The feet come before the body, which covers their
 * upper ends. Eyes and nostrils are added outside `solid`, so they stay flat and get no outline.
 */
const bank = (): Svg =>
  solid(
    [
      { d: 'M30 88L22 114H44L50 96zM96 96L102 114H124L114 86z', c: pink, soft: 3 },
      { d: oval(70, 64, 58, 46), c: pink, round: true, soft: 7, gloss: [oval(46, 32, 15, 8)] },
      { d: 'M30 30L24 4L54 18z', c: pink, seam: 5, soft: 3 },
      { d: 'M96 20L118 6L114 36z', c: pink, seam: 5, soft: 3 },
      { d: oval(70, 92, 22, 15), c: ['#ffc0dc', '#f06aa8', '#a02c68'], seam: 5, soft: 3 },
      { d: box(52, 18, 36, 8, 4), c: ['#7a2c54', '#4c1434'], seam: 3, soft: 1 },
    ],
    { line: 9 },
  ) +
  [38, 102].map((x) => path(oval(x, 58, 5, 7), { fill: INK })).join('') +
  [62, 78].map((x) => path(oval(x, 92, 4, 5), { fill: '#7a2c54' })).join('');
/** Pieces that lie round something broken. */
const pieces = (tones: Tones, seed: number): Svg =>
  each(8, (i) => {
    // Steps through the area by remainders, so x stays within 22 to 117 and y within 52 to 105.
    // With seed 37 the first four x are 22, 59, 96 and 37. A seed that shares a large factor with
    // 96 piles the pieces up: 48 would give just two different x.
    const [x, y] = [22 + ((i * seed) % 96), 52 + ((i * 31) % 54)];
    // Each piece turns about its own middle, so the turning does not move it. Steps of 47 degrees
    // end at 329 for the eighth piece, so no two have the same angle.
    return turn(
      i * 47,
      x,
      y,
      solid([{ d: `M${x - 14} ${y + 8}Q${x - 8} ${y - 14} ${x + 12} ${y - 8}L${x + 8} ${y + 10}z`, c: tones, soft: 3 }], {
        line: 6,
        drop: false,
      }),
    );
  });

// --- coconuts ------------------------------------------------------------------------------------------------------

const husk: Tones = ['#d8a06a', '#8a5028', '#442008'];
/**
 * Ten fibres follow the round husk, governed by their distance from the middle index 4.5. The
 * outermost start at y 44.5 and run down 29.5, while the two in the middle start at 24.5 and run
 * down 65.5. Rounding keeps long fractions out of the path.
 */
const coconut = (): Svg =>
  solid([{ d: oval(68, 62, 56, 52), c: husk, round: true, soft: 7, gloss: [oval(44, 34, 13, 8)] }], { line: 10 }) +
  each(10, (i) =>
    line(
      `M${n(30 + i * 8.4)} ${n(22 + Math.abs(i - 4.5) * 5)}q5 ${n(34 - Math.abs(i - 4.5) * 4)} -3 ${n(70 - Math.abs(i - 4.5) * 9)}`,
      '#4c240c',
      2.6,
      { opacity: 0.45 },
    ),
  );
/**
 * Each pair is the x of a half and its lean in degrees, turned about that half's own middle at y
 * 74. Husk, flesh and hollow are painted from large to small, so each leaves a rim of the one
 * before. The halves reach from x 4 to 132 before turning, inside the width of 136, and overlap by
 * 16 in the middle. The pairs are typed as plain number lists, hence the `!`.
 */
const halves = (): Svg =>
  [
    [40, -16],
    [96, 14],
  ]
    .map(([x, lean]) =>
      turn(
        lean!,
        x!,
        74,
        solid(
          [
            { d: oval(x!, 74, 36, 32), c: husk, soft: 5 },
            { d: oval(x!, 68, 29, 22), c: ['#ffffff', '#f4f0e0', '#c8c0a8'], seam: 4, soft: 3 },
            { d: oval(x!, 70, 19, 13), c: ['#d8e8e0', '#a8c8c0'], soft: 2 },
          ],
          { line: 8 },
        ),
      ),
    )
    .join('');

/**
 * Four variants come from one recipe: each falls by five notes, from 62 to 57 for 0 and from 68 to
 * 63 for 3, and the tremolo figure climbs from 18 to 27.
 */
const grunt = (i: number) =>
  effect(0.7, -20, (into) => reed(into, { note: 62 + i * 2, to: 57 + i * 2, length: 0.5, tremolo: [18 + i * 3, 0.6] }));

/**
 * The first argument of `art` is the name under which `assets` and the scenes find a package.
 * Numbered sounds are built in loops: `howl-0` climbs from 64 to 72, but `howl-3` just from 67 to
 * 69, while each `round-` fanfare starts two notes above the last. Effects with several
 * instruments use a comma expression to play them all into the same track. The gradient of
 * `depths` runs from clear to opaque, so that a scene can lay it over the water and darken it by
 * alpha. The hammer is mirrored within a width of 256.
 */
export default [
  art('RoundGenie', {
    pictures: {
      ...worldOf(11, 'desert', 'violet night'),
      genie: icon('genie', 380),
      purse: symbolDrawing(260, purse),
      'purse-open': symbolDrawing(260, spilling),
      lamp: symbolDrawing(270, symbols.lamp),
      'lamp-open': symbolDrawing(270, smoke),
    },
    songs: { music: songIn('desert', 11, 96) },
  }),
  art('RoundDive', {
    pictures: {
      ...worldOf(357, 'beach', 'turquoise noon'),
      water: drawing(640, 400, water, { maxScale: 2 }),
      depths: drawing(
        32,
        256,
        () =>
          path('M0 0H32V256H0z', {
            fill: lin([
              ['#02103c', 0, 0],
              ['#02103c', 1, 1],
            ]),
          }),
        { maxScale: 1 },
      ),
      chest: symbolDrawing(230, () => chest(false)),
      'chest-open': symbolDrawing(230, () => chest(true)),
      sunken: symbolDrawing(300, sunken(false)),
      'sunken-open': symbolDrawing(300, sunken(true)),
      beach: drawing(580, 190, beach, { over: 2 }),
      seabed: drawing(640, 340, seabed, { maxScale: 1 }),
      octopus: icon('octopus', 180),
      coral: icon('coral', 150),
    },
    songs: { music: songIn('beach', 357, 102) },
    sounds: {
      bubbles: effect(1.1, -20, (into) => run(into, [72, 79, 76, 83, 81, 88], 0.12, mallet, { length: 0.12 })),
    },
  }),
  art('RoundPiggies', {
    pictures: {
      ...worldOf(523, 'farm', 'golden sunset', { horizon: 'high', isTurned: true, isNear: false }),
      bank: drawing(140, 122, bank, { over: 8 }),
      shards: drawing(140, 122, () => pieces(pink, 37), { over: 8 }),
      wolf: icon('wolf', 230),
      hammer: symbolDrawing(110, () => group({ transform: 'translate(256 0) scale(-1 1)' }, noto('hammer'))), // its handle in the wolf's paw
      pig: icon('pig-face', 290),
    },
    songs: { music: songIn('farm', 523, 112) },
    sounds: {
      oink: effect(0.4, -21, (into) => run(into, [70, 74], 0.1, reed, { length: 0.1, tremolo: [44, 0.7] })),
      smash: effect(
        0.6,
        -18,
        (into) => (hat(into, { length: 0.12, band: 2800 }), run(into, [88, 83, 91, 86], 0.05, clink, { level: 0.6 })),
      ),
      ...Object.fromEntries(
        [0, 1, 2, 3].map((i) => [`howl-${i}`, effect(0.9, -21, (into) => reed(into, { note: 64 + i, to: 72 - i, length: 0.8 }))]),
      ),
      ...Object.fromEntries(
        [0, 1, 2, 3].map((i) => [
          `round-${i}`,
          effect(0.8, -18, (into) => run(into, [67 + i * 2, 71 + i * 2, 74 + i * 2], 0.12, brass, { length: 0.3 })),
        ]),
      ),
    },
  }),
  art('RoundCoconuts', {
    pictures: {
      ...worldOf(466, 'jungle', 'golden afternoon'),
      ...onShelves,
      ...onCords,
      coconut: drawing(136, 124, coconut, { over: 8 }),
      halves: drawing(136, 124, halves, { over: 8 }),
      orangutan: icon('orangutan', 380),
    },
    songs: { music: songIn('jungle', 466, 116) },
    sounds: {
      drum: effect(0.9, -18, (into) => run(into, [60, 60, 67], 0.16, mallet, { length: 0.3 })),
      pick: effect(0.3, -21, (into) => pluck(into, { note: 72 })),
      crack: effect(
        0.7,
        -17,
        (into) => (hat(into, { length: 0.16, band: 2200 }), mallet(into, { note: 70, length: 0.12 }), sparkle(into, 0.1, 0.4, 5)),
      ),
      ...Object.fromEntries([0, 1, 2, 3].map((i) => [`grunt-${i}`, grunt(i)])),
    },
  }),
];
