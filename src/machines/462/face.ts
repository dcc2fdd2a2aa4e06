import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

/** A full moon with its craters. */
const moon = (): Svg =>
  solid([{ d: oval(128, 128, 108), c: ['#fffff4', '#f4ecc0', '#b8a878'], soft: 9 }], { line: 13 }) +
  [
    [92, 92, 22],
    [160, 78, 13],
    [168, 148, 27],
    [98, 168, 17],
    [130, 122, 9],
  ]
    .map(([x, y, r]) => path(oval(x!, y!, r!), { fill: '#cfc08c', opacity: 0.8 }))
    .join('');

/** It climbs, holds, and dies away. */
const howl = effect(1.9, -20, (into) => {
  for (const [level, higher] of [
    [0.6, 0],
    [0.18, 12],
  ] as const) {
    play(into, { wave: 'sine', note: 57 + higher, to: 69 + higher, length: 0.5, level });
    play(into, { wave: 'sine', note: 69 + higher, to: 70 + higher, at: 0.42, length: 0.9, level });
    play(into, { wave: 'sine', note: 70 + higher, to: 60 + higher, at: 1.2, length: 0.6, level: level * 0.7 });
  }
});

export default [
  {
    machine: 462,
    name: 'Howling Practice',
    level: 26,
    scenery: 'alps',
    light: 'silver moonlight',
    frame: 'stone',
    symbols: ['wolf', 'owl', 'deer', 'raccoon', 'paw-prints'],
    tune: { beatsAMinute: 92, root: 57, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 462 },
    moreSymbols: { moon },
    pictures: { moon: symbolDrawing(420, moon), singer: icon('wolf', 200) },
    sounds: { howl },
  },
] satisfies Face[];
