import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

type Tones = readonly [string, string, string];
const gold: Tones = ['#fff3a0', '#ffc02e', '#a85c08'];

/** A face on a lacquered disc with a golden rim. */
const mask = (tones: Tones, figure: string) => (): Svg =>
  solid(
    [
      { d: oval(128, 128, 112), c: gold, soft: 5 },
      { d: oval(128, 128, 94), c: tones, round: true, seam: 6 },
    ],
    { line: 12 },
  ) + at(38, 36, 0.7, noto(figure));
const goldenPanda = (): Svg => halo(128, 128, 126, '#ffe46a', 0.9) + rays(128, 128, 122, 16, '#ffb81e', 0.9) + mask(gold, 'panda')();

export default [
  {
    machine: 573,
    name: 'Bamboo Balance',
    level: 89,
    scenery: 'pagoda',
    light: 'jade mist',
    frame: 'vine',
    symbols: ['panda', 'tiger-face', 'tanabata-tree', 'dumpling', 'teacup-without-handle'],
    tune: { beatsAMinute: 95, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 573 },
    moreSymbols: {
      'mask-panda': mask(['#ff8a7a', '#d81c34', '#6a0418'], 'panda'),
      'mask-tiger': mask(['#7ad0ff', '#1c6ad8', '#0a2470'], 'tiger-face'),
      bamboo: 'pine-decoration',
      drum: 'drum',
      'golden-panda': goldenPanda,
    },
  },
] satisfies Face[];
