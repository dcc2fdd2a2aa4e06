import { glint } from '../../../assets/draw/light.ts';
import { poly, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';
import { crash, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const rock = ['#b08a92', '#6c4656', '#34202f'] as const;

/** A mountain cut open. Its chamber is a hole, behind which the lava stands. */
const mountain = (): Svg =>
  solid(
    [{ d: 'M4 248C50 200 70 110 92 30H164C186 110 206 200 252 248zM108 34C108 108 64 146 58 216H198C192 146 148 108 148 34z', c: rock }],
    {
      line: 10,
    },
  ) + line('M40 232L62 196M62 180L80 150M216 232L194 196M194 180L176 150', '#ff8a3a', 5, { opacity: 0.85 });

/** What is dark within it, and shows how far the lava may flow. */
const chamber = (): Svg => path('M108 30C108 108 64 146 54 222H202C192 146 148 108 148 30z', { fill: '#1c0812' });

const lava = (): Svg =>
  path('M0 14C20 2 34 24 54 12C74 0 92 22 110 10V110H0z', { fill: lin(['#fff08a', '#ffa02a', '#f0440c', '#a0140c']) }) +
  path('M0 14C20 2 34 24 54 12C74 0 92 22 110 10V20C92 32 74 10 54 22C34 34 20 12 0 24z', { fill: '#fffbd0' });

const rubble = (): Svg =>
  each(7, (i) => {
    const [x, y] = ring(128, 128, 6, i ? 74 : 0)[i % 6]!;
    return solid([{ d: poly(ring(x, y, 5, 30 + (i % 3) * 8, i * 31)), c: rock, soft: 6 }], { line: 8 });
  }) + glint(90, 80, 22);

export default [
  {
    machine: 576,
    name: 'Crumbling Crater',
    level: 18,
    scenery: 'volcano',
    light: 'lava night',
    frame: 'stone',
    symbols: ['volcano', 'fire', 'rock', 'own:ruby', 'own:diamond'],
    tune: { beatsAMinute: 116, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 576 },
    pictures: {
      mountain: symbolDrawing(150, mountain),
      chamber: symbolDrawing(150, chamber),
      lava: drawing(110, 110, lava),
      rubble: symbolDrawing(140, rubble),
    },
    sounds: {
      crumble: effect(0.9, -20, (into) => {
        crash(into, { level: 0.35 });
        for (const [i, at] of [0, 0.09, 0.16, 0.27, 0.4].entries()) thump(into, { at, level: 0.7 - 0.12 * i });
      }),
    },
  },
] satisfies Face[];
