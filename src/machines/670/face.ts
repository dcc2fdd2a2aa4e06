import { INK } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval, poly, ring, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, line, path, round2 as n, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { clink, reed } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** A beetle on a golden disc, with room for its value. */
const scarab = (turned: number) => (): Svg =>
  solid([
    { d: oval(128, 132, 114), c: METAL, round: true, soft: 9 },
    { d: oval(128, 132, 92), c: ['#fff0b0', '#e8a42c', '#9c540c'], round: true, seam: 5, soft: 6 },
  ]) + at(34, 24, 0.74, noto('beetle', turned));

/** A stone with lines for the hours, in the upper half alone. */
const sundial = (): Svg =>
  solid([
    { d: oval(200, 200, 192), c: ['#fff0d0', '#e0b87c', '#8c5c2c'], round: true, soft: 12 },
    { d: oval(200, 200, 160), c: ['#ffe8b8', '#d8a864', '#a06c34'], round: true, seam: 8, soft: 8 },
  ]) +
  ring(200, 200, 13, 104, -180)
    .filter(([, y]) => y < 206)
    .map(([x, y]) => line(`M200 200L${n(x)} ${n(y)}`, '#7c4c20', 5, { opacity: 0.7 }))
    .join('') +
  path(star(200, 268, 12, 52, 30), { fill: '#f0b42c', stroke: INK, 'stroke-width': 6 }) +
  path(oval(200, 268, 20), { fill: '#fff0a0' }) +
  each(24, (i) => path(oval(...(ring(200, 200, 24, 177, i * 15)[0] as [number, number]), 5), { fill: '#7c4c20', opacity: 0.6 }));

/** From the middle of the dial to its hours; the lower half keeps it in its place. */
const shadow = (): Svg =>
  path(
    poly([
      [26, 150],
      [32, 8],
      [38, 150],
    ]),
    {
      fill: lin([
        ['#2b0a3d', 0, 0.5],
        ['#2b0a3d', 1, 0.9],
      ]),
      stroke: '#2b0a3d',
      'stroke-width': 10,
      opacity: 0.85,
    },
  ) +
  solid(
    [
      {
        d: poly([
          [18, 158],
          [32, 96],
          [46, 158],
        ]),
        c: METAL,
      },
    ],
    { line: 7, soft: 2 },
  );

export default [
  {
    machine: 670,
    name: 'Scarab Sundial',
    level: 94,
    scenery: 'desert',
    light: 'white gold noon',
    frame: 'stone',
    symbols: ['beetle', 'black-cat', 'snake', 'scroll', 'own:sapphire'],
    tune: { beatsAMinute: 104, root: 62, scale: 'desert', lead: 'reed', beat: 'hand', seed: 670 },
    moreSymbols: { 'blue-scarab': scarab(0), 'green-scarab': scarab(270), urn: () => symbols.vase() },
    pictures: { sundial: drawing(400, 400, sundial, { over: 16 }), shadow: drawing(64, 300, shadow, { over: 8 }) },
    sounds: {
      // Hard wings on stone.
      scarab: effect(0.6, -20, (into) => {
        for (const time of [0, 0.06, 0.12]) clink(into, { at: time, level: 0.6 });
        reed(into, { at: 0.1, note: 50, to: 57, length: 0.24, fall: 6, cut: 1600 });
      }),
    },
  },
] satisfies Face[];
