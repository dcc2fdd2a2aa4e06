import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg, turn } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const red = ['#ff8a78', '#e0283c', '#8a0c24'];
const punchingBall = (): Svg =>
  solid([
    { d: box(92, 6, 72, 18, 8), c: ['#f0d0a0', '#b07838', '#6a4014'] },
    { d: box(119, 20, 18, 40, 6), c: ['#d8dce8', '#8a90a8', '#4a5068'] },
    { d: 'M128 52C186 52 214 112 204 164C196 216 160 246 128 246C96 246 60 216 52 164C42 112 70 52 128 52z', c: red, soft: 14 },
    { d: 'M51 138Q128 170 205 138L205 160Q128 194 51 160z', c: ['#fff6e0', '#ffd890'], high: 0.4 },
  ]);
const blueGlove = () => noto('boxing-glove', 215);
const ringBell = (): Svg =>
  solid([
    { d: box(40, 196, 176, 40, 12), c: ['#d8a060', '#8a5020', '#4a2408'] },
    { d: oval(128, 120, 100), c: METAL, soft: 14 },
    { d: oval(128, 120, 58), c: METAL, seam: 5, soft: 8 },
    { d: oval(128, 120, 16), c: ['#d8dce8', '#8a90a8', '#4a5068'], seam: 4 },
  ]);
/** It boxes, too. */
const kangaroo = (): Svg => noto('kangaroo') + at(4, 92, 0.38, turn(-20, 128, 128, noto('boxing-glove')));

export default [
  {
    machine: 433,
    name: 'Red Corner Gloves',
    level: 42,
    scenery: 'ring',
    light: 'red spotlights',
    frame: 'brass',
    symbols: ['boxing-glove', 'own:bell', 'trophy', 'bucket', 'studio-microphone'],
    tune: { beatsAMinute: 115, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 433 },
    moreSymbols: {
      clock: 'timer-clock',
      glove: () => at(-4, 20, 0.72, blueGlove()) + at(78, 54, 0.72, `<g transform="translate(256 0) scale(-1 1)">${blueGlove()}</g>`),
    },
    pictures: {
      opponent: symbolDrawing(160, kangaroo),
      'punching-ball': symbolDrawing(200, punchingBall),
      'ring-bell': symbolDrawing(220, ringBell),
    },
    sounds: { bell: effect(1.6, -18, (into) => run(into, [76, 76, 76], 0.24, bell, { level: 0.8 })) },
  },
] satisfies Face[];
