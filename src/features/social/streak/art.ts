/*
 * Draws the pictures of the streaks and exports them as two art packages. `SocialStreak` holds the
 * beach scenery and the icons, while `social-streak-arena` holds the loose parts of the fire
 * figure. Each part is a small function that returns SVG, and `drawing` pairs it with the size of
 * its canvas. `character.scene.ts` asks for the parts by package and picture name and hangs them
 * on bones, so a part renamed here has to be renamed there too.
 */
import { noto } from '../../../../assets/draw/noto.ts';
import { oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, path, turn } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

const flame =
  'M120 6C142 58 222 92 222 172C222 236 178 272 120 272S18 236 18 172C18 128 44 108 58 72C74 90 80 102 84 118C102 88 116 54 120 6z';
const body = () => solid([{ d: flame, c: ['#ffe45c', '#ff8a1c', '#e0302c'], round: [0.5, 0.72, 0.75], soft: 8 }], { line: 12 });
const heart = 'M60 4C72 34 114 56 114 102C114 138 92 158 60 158S6 138 6 102C6 56 48 34 60 4z';
const core = () => path(heart, { fill: '#fff6a8', opacity: 0.85 });
/**
 * The white glint comes second, since later shapes in an SVG paint over earlier ones.
 */
const eye = () => path(oval(17, 22, 15, 20), { fill: '#3a0c2c' }) + path(oval(12, 14, 5, 6), { fill: '#ffffff' });
const lid = () => path('M2 22C2 6 32 6 32 22z', { fill: '#ff9a2c' });
const smile = () =>
  path('M4 4C14 30 50 30 60 4Q32 14 4 4z', { fill: '#7a1030', stroke: '#3a0c2c', 'stroke-width': 4, 'stroke-linejoin': 'round' });
/**
 * Shares the 64 by 30 canvas of the smile, because the two take turns in the one mouth slot.
 */
const sorrow = () => path('M8 22C18 4 46 4 56 22', { fill: 'none', stroke: '#3a0c2c', 'stroke-width': 6, 'stroke-linecap': 'round' });
const hand = () =>
  solid([{ d: 'M8 60C2 34 14 8 36 6C58 8 66 34 56 58C44 72 18 74 8 60z', c: ['#ffd24a', '#ff8a1c', '#e0402c'], soft: 4 }], {
    line: 8,
    drop: false,
  });
const log = 'M14 30A14 14 0 0 1 28 16H252A14 14 0 0 1 252 44H28A14 14 0 0 1 14 30z';
/**
 * Two copies of one log, tilted 9 degrees either way about the middle of the 280 by 68 canvas, so
 * that they cross.
 */
const logs = () =>
  each(2, (i) => turn(i ? -9 : 9, 140, 34, solid([{ d: log, c: ['#c8783a', '#8a4420', '#4a1c10'], soft: 4 }], { line: 10 })));

export default [
  art('SocialStreak', {
    pictures: {
      ...landscape('beach', { machine: 88, scenery: 'beach', light: 'violet night' }),
      fire: icon('fire', 96),
      gift: icon('wrapped-gift', 96),
      shield: icon('shield', 64),
      bell: icon('bell', 96),
      friends: symbolDrawing(180, () => at(8, 40, 0.72, noto('people-holding-hands')) + at(150, 120, 0.42, noto('fire'))),
    },
  }),
  /** Of the fire itself, which comes alone. */
  art('social-streak-arena', {
    pictures: {
      flame: drawing(240, 280, body, { over: 14 }),
      core: drawing(120, 164, core),
      eye: drawing(34, 44, eye),
      lid: drawing(34, 24, lid),
      smile: drawing(64, 30, smile),
      sorrow: drawing(64, 30, sorrow),
      hand: drawing(64, 74, hand, { over: 6 }),
      logs: drawing(280, 68, logs, { over: 10 }),
    },
  }),
];
