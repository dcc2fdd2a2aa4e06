import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, chord, crash, mallet, pluck, reed, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const fur = ['#9a84b8', '#5c4678', '#30204c'];
const pink = ['#ffd0d8', '#ff8ca4', '#c8486c'];

/** It looks out of its hole, on a field of 256; with a helmet, since it has been here before. */
const mole = (): Svg =>
  solid(
    [
      { d: 'M40 250C30 150 50 60 128 56C206 60 226 150 216 250z', c: fur, soft: 8 },
      { d: 'M70 250C66 200 90 172 128 172C166 172 190 200 186 250z', c: ['#c8b4dc', '#9c84b8', '#6c5488'], soft: 6 },
      { d: 'M38 196C10 186 4 214 14 226L8 240L24 236L30 250L42 236z', c: pink, soft: 3 },
      { d: 'M218 196C246 186 252 214 242 226L248 240L232 236L226 250L214 236z', c: pink, soft: 3 },
      { d: 'M58 92C58 30 198 30 198 92C170 78 86 78 58 92z', c: ['#fff08a', '#ffbe1c', '#c86a04'], soft: 5 },
      { d: box(108, 34, 40, 30, 8), c: ['#ffffff', '#ffe9a0', '#e8a83c'], soft: 2 },
      { d: oval(128, 144, 26, 20), c: pink, round: true, soft: 3 },
    ],
    { line: 11 },
  ) +
  path(`${oval(98, 112, 15, 17)}${oval(158, 112, 15, 17)}`, { fill: '#ffffff' }) +
  path(`${oval(102, 115, 8, 10)}${oval(162, 115, 8, 10)}`, { fill: '#1a0828' }) +
  line('M104 178Q128 196 152 178', '#2a0c34', 6) +
  path(box(118, 182, 20, 16, 4), { fill: '#ffffff', stroke: '#2a0c34', 'stroke-width': 4 }) +
  line('M96 146H50M98 156L54 168M160 146H206M158 156L202 168', '#2a0c34', 3, { opacity: 0.6 }) +
  glint(150, 44, 12);

/** The lawn from its crest down to the lower edge of any screen, 1900 × 1060. The holes lie on its upper part. */
function hill(): Svg {
  const chance = random(31);
  const somewhere = (from: number) => [chance() * 1900, from + chance() * (1060 - from)] as const;
  const tufts = each(110, () => {
    const [x, y] = somewhere(60);
    return line(`M${x - 9} ${y}q-1 -9 -6 -15M${x} ${y}v-20M${x + 9} ${y}q1 -9 6 -15`, '#3f9c3c', 4, { opacity: 0.45 });
  });
  const flowers = each(190, (i) => {
    const [x, y] = somewhere(300);
    const size = 4 + chance() * 4;
    const petals = [0, 72, 144, 216, 288].map((angle) =>
      oval(x + size * Math.cos((angle * Math.PI) / 180), y + size * Math.sin((angle * Math.PI) / 180), size * 0.72),
    );
    return (
      path(petals.join(''), { fill: ['#ffffff', '#ffe45a', '#ff9ac8', '#ffb04a'][i % 4] }) +
      path(oval(x, y, size * 0.6), { fill: '#f09a1c' })
    );
  });
  return (
    path('M0 1060V56Q950 -4 1900 56V1060z', { fill: lin(['#d0f48c', ['#84d058', 0.16], ['#4cac48', 0.5], '#2c8440']) }) +
    path('M0 330Q480 250 950 322T1900 300V1060H0z', { fill: '#2c8440', opacity: 0.22 }) +
    tufts +
    flowers
  );
}

const earth = ['#d09a60', '#94602f', '#54301c'];
/** A heap of earth, 220 × 100, whose opening lies 28 below its upper edge. `mound` is what covers the mole in it. */
const hole = (): Svg =>
  solid([{ d: 'M110 2C160 2 194 12 202 32C210 56 216 74 218 86Q110 106 2 86C4 74 10 56 18 32C26 12 60 2 110 2z', c: earth, soft: 4 }], {
    line: 7,
  }) + path(oval(110, 28, 78, 17), { fill: rad(['#1a0a08', '#1a0a08', '#4a2a14'], [0.5, 0.5, 0.6]) });
const mound = (): Svg =>
  path('M18 32Q25 27 32 28A78 17 0 0 0 188 28Q195 27 202 32C210 56 216 74 218 86Q110 106 2 86C4 74 10 56 18 32z', { fill: lin(earth) }) +
  line('M32 28A78 17 0 0 0 188 28', '#e8bc84', 4) +
  [
    [46, 62, 13, 8],
    [88, 74, 10, 6],
    [132, 64, 14, 8],
    [172, 76, 11, 7],
    [66, 86, 8, 4],
    [148, 88, 9, 4],
  ]
    .map(([x, y, wide, high]) => path(oval(x!, y!, wide!, high!), { fill: lin(['#e0ac70', '#7c4c24']), opacity: 0.75 }))
    .join('') +
  line('M8 92q-2 -12 -8 -18M16 94v-20M206 94q2 -12 8 -18M198 95v-18', '#3f9c3c', 5);
const splash = (tones: readonly string[]) => solid([{ d: star(64, 64, 9, 60, 30), c: tones, soft: 3 }], { line: 6 });

export default art('GardenMole', {
  pictures: {
    ...worldOf(23, 'meadow', 'summer sunbeams'),
    mole: symbolDrawing(230, mole),
    hill: drawing(1900, 1060, hill, { over: 0, maxScale: 1, detail: 0.8 }),
    hole: drawing(220, 100, hole, { over: 8 }),
    mound: drawing(220, 100, mound, { over: 8 }),
    WATERMELON: icon('watermelon', 84),
    PUMPKIN: icon('jack-o-lantern', 84),
    TOMATO: icon('tomato', 84),
    NONE: icon('wilted-flower', 84),
    heart: icon('red-heart', 26),
    'splash-red': drawing(128, 128, () => splash(['#ff9a9a', '#f0343c', '#a8102c']), { over: 6 }),
    'splash-gold': drawing(128, 128, () => splash(['#fff0a0', '#ff9a1c', '#c85404']), { over: 6 }),
    sign: symbolDrawing(120, () => at(0, 0, 1, noto('potted-plant'))),
  },
  songs: {
    music: songIn('meadow', 31),
    'level-1': songIn('meadow', 32, 114),
    'level-2': songIn('meadow', 33, 120),
    'level-3': songIn('meadow', 34, 126),
    'level-4': songIn('meadow', 35, 132),
  },
  sounds: {
    throw: effect(0.4, -20, (into) => run(into, [64, 71, 78, 84], 0.05, pluck, { level: 0.5 })),
    hit: effect(0.6, -17, (into) => (run(into, [79, 72], 0.06, mallet, { level: 0.7 }), sparkle(into, 0.1, 0.4, 8, 0.2))),
    squash: effect(0.5, -18, (into) => (crash(into, { level: 0.25, length: 0.3 }), run(into, [72, 66], 0.08, reed, { level: 0.6 }))),
    heart: effect(0.7, -19, (into) => run(into, [76, 72, 67], 0.12, bell, { level: 0.5 })),
    caught: effect(1.2, -17, (into) => chord(into, [60, 67, 72, 76], bell, { level: 0.5 })),
  },
});
