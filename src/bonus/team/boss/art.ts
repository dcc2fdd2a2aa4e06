import { COLOURS } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, chord, clink, crash, reed, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, type Track } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

/** He smiles as long as you look at him. */
const boss = (): Svg =>
  at(8, 26, 0.9, noto('man-in-tuxedo')) + at(62, -8, 0.5, turn(-8, 128, 128, noto('top-hat'))) + at(78, 92, 0.38, noto('sunglasses'));

const door = (isOpen: boolean): Svg =>
  solid(
    [
      { d: box(4, 4, 104, 80, 14), c: ['#c8d4f0', '#6c7cb0', '#343c74'], soft: 3 },
      { d: box(14, 13, 84, 62, 9), c: isOpen ? ['#4a2c10', '#2c1408', '#180a04'] : ['#8c9cd0', '#4c5c98', '#2c3468'], soft: 2 },
      ...(isOpen ? [] : [{ d: oval(78, 44, 14), c: METAL, soft: 2 }]),
    ],
    { line: 6 },
  ) +
  (isOpen
    ? ''
    : each(4, (i) => turn(i * 45, 78, 44, line('M78 24V64', '#7a3c08', 4))) + each(2, (i) => line(`M6 ${26 + i * 34}h10`, '#2b0a3d', 5)));

const diamond = (tones: readonly string[]): Svg =>
  solid(
    [
      {
        d: poly([
          [14, 4],
          [50, 4],
          [62, 22],
          [32, 60],
          [2, 22],
        ]),
        c: tones,
        soft: 3,
      },
    ],
    { line: 6 },
  ) +
  line('M3 22H61M22 5L18 22L32 58L46 22L42 5', '#ffffff', 2, { opacity: 0.6 }) +
  glint(48, 12, 9);

const shout = (notes: readonly number[]) =>
  effect(1.3, -17, (into: Track) => (run(into, notes, 0.08, brass, { level: 0.5 }), sparkle(into, 0.2, 0.8, 16, 0.2)));

export default art('GlimBoss', {
  pictures: {
    ...worldOf(17, 'stage', 'crimson night'),
    boss: symbolDrawing(250, boss),
    closed: drawing(112, 88, () => door(false), { over: 6 }),
    open: drawing(112, 88, () => door(true), { over: 6 }),
    red: drawing(64, 64, () => diamond(COLOURS.red.slice(0, 3)), { over: 5 }),
    green: drawing(64, 64, () => diamond(COLOURS.green.slice(0, 3)), { over: 5 }),
    blue: drawing(64, 64, () => diamond(COLOURS.blue.slice(0, 3)), { over: 5 }),
  },
  songs: { music: songIn('stage', 77, 104), offer: songIn('stage', 78, 84) },
  sounds: {
    open: effect(
      1.5,
      -20,
      (into) => (run(into, [84, 86, 88, 91, 96], 0.22, clink, { level: 0.4 }), chord(into, [67, 72], bell, { at: 1.15, level: 0.5 })),
    ),
    fly: effect(0.5, -20, (into) => run(into, [72, 76, 79, 84], 0.06, bell, { level: 0.4 })),
    cheer: shout([60, 64, 67, 72]),
    boo: effect(1.3, -18, (into) => run(into, [75, 72, 69, 63], 0.2, reed, { level: 0.7 })),
    down: effect(0.7, -20, (into) => (run(into, [72, 67, 60], 0.12, bell, { level: 0.4 }), thump(into, { at: 0.5 }))),
    booster: effect(1.1, -18, (into) => sparkle(into, 0, 0.9, 22, 0.35)),
    curtain: effect(
      1.8,
      -17,
      (into) => (crash(into, { level: 0.3 }), chord(into, [43, 50, 55], brass, { at: 0.1, level: 0.5, length: 1.4 })),
    ),
    breath: effect(1, -26, (into) => run(into, [62, 65], 0.3, reed, { level: 0.4 })),
    reveal: shout([55, 59, 62, 67, 71]),
  },
});
