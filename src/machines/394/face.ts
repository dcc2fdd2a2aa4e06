import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { clink, pluck, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const metals = { silver: ['#ffffff', '#b8c8dc', '#5c6c88'], gold: ['#fff6b0', '#ffc42e', '#b0640a'] } satisfies Record<string, Stop[]>;
// No red: the best symbol is a red target, too.
const rings = { silver: ['#3a78d8', '#ffffff'], gold: ['#f09a10', '#fff6c8'] };
type Metal = keyof typeof metals;

const bullseye = (metal: Metal) => (): Svg =>
  halo(128, 128, 126, metal === 'gold' ? '#ffe46a' : '#c8e4ff', 0.8) +
  solid([
    { d: oval(128, 128, 112), c: metals[metal], soft: 8 },
    ...[88, 68, 48, 28].map((r, i) => ({ d: oval(128, 128, r), c: [rings[metal][i % 2]!], high: 0.3, seam: 3 })),
  ]) +
  at(96, 4, 0.58, noto('bow-and-arrow')) +
  glint(70, 62, 22);

/** Eight sectors in a rim with studs. The first one begins at the top. */
const wheel = (metal: Metal) => (): Svg => {
  const tones = metal === 'gold' ? ['#d82c3c', '#ff8a1e', '#b01c6c', '#ffb81e'] : ['#2a68d0', '#5aa8f0', '#4a48c0', '#7ad0e8'];
  const edge = (i: number) =>
    [128 + 98 * Math.sin((i * Math.PI) / 4), 128 - 98 * Math.cos((i * Math.PI) / 4)].map((n) => n.toFixed(1)).join(' ');
  return (
    solid([{ d: oval(128, 128, 122), c: metals[metal], soft: 8 }]) +
    each(8, (i) =>
      path(`M128 128L${edge(i - 0.5)}A98 98 0 0 1 ${edge(i + 0.5)}z`, { fill: tones[i % 4]!, stroke: '#fff6d8', 'stroke-width': 3 }),
    ) +
    each(
      8,
      (i) =>
        `<circle cx="${128 + 110 * Math.sin(((i + 0.5) * Math.PI) / 4)}" cy="${128 - 110 * Math.cos(((i + 0.5) * Math.PI) / 4)}" r="6" fill="#fffbe0"/>`,
    ) +
    each(8, (i) => at(128 + 70 * Math.sin((i * Math.PI) / 4) - 15, 128 - 70 * Math.cos((i * Math.PI) / 4) - 15, 0.12, noto('coin'))) +
    solid([{ d: oval(128, 128, 30), c: metals[metal], round: true }], { line: 7, drop: false })
  );
};

export default [
  {
    machine: 394,
    name: 'Spinning Bullseye',
    level: 29,
    scenery: 'fair',
    light: 'golden afternoon',
    frame: 'timber',
    symbols: ['bullseye', 'bow-and-arrow', 'trophy', 'red-apple', 'balloon'],
    tune: { beatsAMinute: 122, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 394 },
    moreSymbols: { 'silver-bullseye': bullseye('silver'), 'gold-bullseye': bullseye('gold') },
    pictures: { 'silver-wheel': symbolDrawing(210, wheel('silver')), 'gold-wheel': symbolDrawing(210, wheel('gold')) },
    sounds: {
      // It flies, hits the board and trembles.
      arrow: effect(0.9, -22, (into) => {
        play(into, { wave: 'noise', length: 0.22, attack: 0.08, band: 2400, sharpness: 1, level: 0.3 });
        thump(into, { at: 0.22, length: 0.14 });
        for (const i of [0, 1, 2, 3]) pluck(into, { at: 0.24 + 0.05 * i, note: 57, length: 0.2, level: 0.5 - 0.1 * i });
        clink(into, { at: 0.3, note: 93, level: 0.6 });
      }),
    },
  },
] satisfies Face[];
