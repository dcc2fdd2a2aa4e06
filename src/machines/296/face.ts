import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, lin, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';

/** A rock with a tail of fire, on its way down. */
const streak = (): Svg =>
  path('M60 150C34 100 40 40 60 0C80 40 86 100 60 150z', {
    fill: lin([
      ['#ffe46a', 0, 0],
      ['#ff9a2a', 0.6, 0.8],
      ['#ff4a1a', 1, 0.95],
    ]),
  }) + at(12, 96, 0.375, noto('rock'));

const rock = ['#c8a8a0', '#7a544e', '#3c2426'] as const;
const shards = (): Svg =>
  [0, 1, 2, 3, 4, 5]
    .map((i) =>
      turn(
        i * 60,
        128,
        128,
        solid(
          [
            {
              d: poly([
                [112, 20 + (i % 2) * 14],
                [146, 30],
                [136 + (i % 3) * 6, 76],
                [108, 64],
              ]),
              c: rock,
            },
          ],
          { line: 8 },
        ),
      ),
    )
    .join('');

/** It fills its reel, and still burns. */
const longMeteor = (): Svg =>
  path(box(6, 6, 244, tallHeight(3) - 12, 40), { fill: lin(['#2a0a3c', '#8a1c3c', '#ff7a2a']), stroke: '#ffcf3f', 'stroke-width': 10 }) +
  path('M128 20C40 195 22 390 30 585C40 700 216 700 226 585C234 390 216 195 128 20z', {
    fill: lin(['#ffe46a', '#ff9a2a', '#ff4a1a']),
    opacity: 0.75,
  }) +
  path('M128 155C76 300 66 430 74 565C84 640 172 640 182 565C190 430 180 300 128 155z', {
    fill: lin(['#ffffff', '#fff08a', '#ffb02a']),
    opacity: 0.85,
  }) +
  at(18, 502, 0.86, noto('rock')) +
  glint(176, 542, 30);

export default [
  {
    machine: 296,
    name: 'Meteor Tumble',
    level: 101,
    scenery: 'space',
    light: 'red nebula',
    frame: 'stone',
    symbols: ['meteor', 'comet', 'rock', 'own:sapphire', 'glowing-star'],
    tune: { beatsAMinute: 116, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 296 },
    tallSymbols: { 3: { 'long-meteor': longMeteor } },
    pictures: { streak: drawing(120, 200, streak), shards: symbolDrawing(140, shards) },
  },
] satisfies Face[];
