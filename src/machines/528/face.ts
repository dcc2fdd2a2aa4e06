import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

const [green, teal] = [
  ['#a8f0a0', '#2c9a6a', '#0c4a40'],
  ['#8af0ff', '#2a8ac8', '#103c78'],
] as const;
const feathers = 11;

/** One feather of the fan, with its eye. */
const feather = (i: number): Svg =>
  turn(
    -75 + (150 * i) / (feathers - 1),
    270,
    236,
    solid(
      [
        { d: 'M270 236C232 150 236 40 270 14C304 40 308 150 270 236z', c: green, soft: 5 },
        { d: oval(270, 62, 19, 25), c: teal, seam: 4 },
        { d: oval(270, 66, 9, 12), c: ['#fff0a0', '#ffb02a', '#b05a10'], seam: 3 },
      ],
      { line: 8, drop: false },
    ),
  );

const openFan = (): Svg =>
  path(box(6, 6, 528, 244, 40), { fill: lin(['#3a1c6a', '#6a3ca8', '#241048']), stroke: '#ffe08a', 'stroke-width': 9 }) +
  halo(270, 190, 230, '#8affd8', 0.6, 150) +
  each(feathers, feather) +
  at(178, 72, 0.72, noto('peacock'));

export default [
  {
    machine: 528,
    name: 'Proud Plumes',
    level: 23,
    scenery: 'pagoda',
    light: 'violet dusk',
    frame: 'crystal',
    symbols: ['peacock', 'feather', 'lotus', 'own:sapphire', 'peach'],
    tune: { beatsAMinute: 94, root: 62, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 528 },
    wideSymbols: { 'open-fan': openFan },
  },
] satisfies Face[];
