import { INK } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import { heroesInRow } from '../../../assets/draw/tile.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';
import { bell } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];
const red: Tones = ['#ff8a7a', '#dc2430', '#6c0818'];
const brass: Tones = ['#fff4a8', '#f4b02c', '#9a5404'];
const dark: Tones = ['#6a5060', '#3c2430', '#180a14'];

const door = (): Svg =>
  solid([
    { d: box(34, 10, 188, 236, 14), c: brass, soft: 7 },
    { d: box(52, 28, 152, 218, 8), c: red, soft: 8, seam: 6 },
    { d: box(72, 48, 112, 74, 8), c: dark, soft: 4, seam: 4 },
    { d: box(72, 142, 112, 84, 8), c: red, soft: 6, seam: 4 },
    { d: oval(178, 134, 10), c: brass, round: true, seam: 4 },
  ]) + each(2, (i) => line(`M${92 + 36 * i} 108L${116 + 36 * i} 62`, '#ffffff', 6, { opacity: 0.35 }));

const ladder = (): Svg =>
  solid([
    { d: 'M6 0H30V640H6zM110 0H134V640H110z', c: brass, soft: 5 },
    ...Array.from({ length: 10 }, (_, i) => ({ d: box(20, 26 + 62 * i, 100, 16, 6), c: brass, soft: 4 })),
  ]);

/** The dog stands on it, high beside the reels; it hangs from the upper bar. */
const plank = (): Svg =>
  solid([
    { d: box(0, 0, 176, 24, 9), c: brass, soft: 4 },
    { d: box(16, 5, 144, 14, 5), c: red, soft: 3, seam: 3 },
  ]);
const ropes = (): Svg => each(2, (i) => line(`M${8 + 140 * i} 0V300`, INK, 12) + line(`M${8 + 140 * i} 0V300`, '#f4c06c', 6));

/** The heroes above upright reels: without the dog, who stands below them. */
const crew = (): Svg => {
  const hero = (name: string) => () => noto(name);
  return heroesInRow(hero('fire-engine'), hero('rescue-workers-helmet'), hero('fire-extinguisher'));
};

export default [
  {
    machine: 579,
    name: 'Red Ladder Crew',
    level: 95,
    scenery: 'city',
    light: 'peach morning',
    frame: 'brass',
    symbols: ['fire-engine', 'rescue-workers-helmet', 'dog', 'fire-extinguisher', 'axe'],
    tune: { beatsAMinute: 142, root: 59, scale: 'major', lead: 'mallet', beat: 'hand', seed: 579 },
    pictures: {
      heroes: drawing(640, 304, crew, { detail: 0.8, maxScale: 1.2, over: 8 }),
      plank: drawing(176, 24, plank, { over: 8 }),
      ropes: drawing(156, 300, ropes, { over: 4 }),
      dog: icon('dog', 170),
      helmet: icon('rescue-workers-helmet', 84),
      door: symbolDrawing(150, door),
      ladder: drawing(140, 640, ladder, { over: 10, detail: 0.6 }),
    },
    sounds: {
      siren: effect(1.2, -20, (into) => {
        for (const i of [0, 1, 2]) {
          play(into, { at: 0.36 * i, wave: 'saw', note: 69, to: 76, length: 0.2, attack: 0.02, fall: 0.6, cut: 2200, level: 0.7 });
          play(into, { at: 0.36 * i + 0.18, wave: 'saw', note: 76, to: 69, length: 0.2, fall: 0.6, cut: 2200, level: 0.7 });
        }
      }),
      bell: effect(0.7, -23, (into) => [0, 0.12, 0.24].forEach((when) => bell(into, { at: when, note: 88, level: 0.6 }))),
    },
  },
] satisfies Face[];
