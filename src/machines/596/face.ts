import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { effect, play, type Sound } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];
const wood: Tones = ['#f0c084', '#b4743c', '#5c300c'];

const crate = (): Svg =>
  solid([
    { d: box(6, 30, 228, 34, 6), c: wood, soft: 6 },
    { d: box(14, 66, 212, 32, 6), c: wood, soft: 6, seam: 5 },
    { d: box(14, 100, 212, 32, 6), c: wood, soft: 6, seam: 5 },
  ]) + each(4, (i) => line(`M${40 + 54 * i} 40V126`, '#5c300c', 4, { opacity: 0.35 }));

const cat = (): Svg => at(0, 0, 0.86, noto('cat-face'));
/** Knots and meshes. */
const net = (): Svg =>
  each(7, (i) => line(`M${10 + 40 * i} 0Q${30 + 32 * i} 128 ${60 + 22 * i} 250`, '#fff0c8', 5, { opacity: 0.9 })) +
  each(6, (i) => line(`M${4 + 8 * i} ${20 + 40 * i}Q128 ${56 + 42 * i} ${252 - 8 * i} ${20 + 40 * i}`, '#fff0c8', 5, { opacity: 0.9 })) +
  each(5, (i) => line(oval(24 + 52 * i, 8, 8), '#e8843c', 8));

/** Up, and down again. */
const meow = (from: number, top: number, to: number): Sound =>
  effect(0.6, -22, (into) => {
    const voice = { wave: 'saw', attack: 0.03, fall: 0.6, band: 1500, sharpness: 1.4 } as const;
    play(into, { ...voice, note: from, to: top, length: 0.2, cutTo: 2300 });
    play(into, { ...voice, at: 0.19, note: top, to, length: 0.34, cutTo: 900 });
  });

/** Hardly more than breath. */
const murmur = effect(0.5, -34, (into) => {
  for (let i = 0; i < 6; i++)
    play(into, {
      at: 0.07 * i,
      wave: 'saw',
      note: 57 + (i % 2),
      length: 0.06,
      attack: 0.01,
      fall: 0.5,
      band: 900,
      sharpness: 1.2,
      level: 0.6,
    });
});

export default [
  {
    machine: 596,
    name: "Fishmonger's Cat",
    level: 25,
    scenery: 'harbour',
    light: 'peach dawn',
    frame: 'timber',
    symbols: ['cat-face', 'fish', 'shrimp', 'fishing-pole', 'yarn'],
    tune: { beatsAMinute: 118, root: 63, scale: 'major', lead: 'pluck', beat: 'hand', seed: 596 },
    pictures: {
      crate: drawing(240, 140, crate, { over: 10 }),
      cat: drawing(220, 220, cat, { over: 10 }),
      net: drawing(256, 256, net, { over: 6 }),
    },
    sounds: { 'meow-0': meow(68, 75, 66), 'meow-1': meow(72, 80, 71), 'meow-2': meow(64, 73, 69), murmur },
  },
] satisfies Face[];
