import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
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

/** A rise of the meadow, which runs out below. */
const hill = (): Svg =>
  path('M0 420V150Q450 -50 900 150V420z', {
    fill: lin([
      ['#c4f088', 0, 1],
      ['#7ccc54', 0.55, 1],
      ['#6cc048', 1, 0],
    ]),
  });
const hole = (): Svg =>
  path(oval(110, 44, 108, 40), { fill: '#7a4a24' }) +
  path(oval(110, 38, 96, 32), { fill: rad(['#1a0a08', '#1a0a08', '#4a2a14'], [0.5, 0.5, 0.6]) }) +
  line('M14 50q12 -14 24 0M180 52q12 -14 24 0M60 76q10 -12 20 0M136 78q10 -12 20 0', '#4ab83c', 7);
const mound = (): Svg =>
  solid([{ d: 'M4 34C24 6 70 14 110 12C150 14 196 6 216 34C200 66 20 66 4 34z', c: ['#c88a4c', '#8c5a2c', '#54301c'], soft: 4 }], {
    line: 7,
    drop: false,
  });
const splash = (tones: readonly string[]) => solid([{ d: star(64, 64, 9, 60, 30), c: tones, soft: 3 }], { line: 6 });

export default art('GardenMole', {
  pictures: {
    ...worldOf(23, 'meadow', 'summer sunbeams'),
    mole: symbolDrawing(230, mole),
    hill: drawing(900, 420, hill, { over: 0, maxScale: 1 }),
    hole: drawing(220, 86, hole, { over: 6 }),
    mound: drawing(220, 64, mound, { over: 6 }),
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
