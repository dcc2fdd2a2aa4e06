import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** Each stands in the limelight. */
const acts = [
  'accordion',
  'violin',
  'saxophone',
  'trumpet',
  'banjo',
  'long-drum',
  'maracas',
  'clown-face',
  'top-hat',
  'balloon',
  'person-juggling',
];
const act = (figure: string, light: string) => () =>
  halo(128, 112, 124, light, 0.9) +
  rays(128, 112, 124, 12, '#ffffff', 0.5) +
  at(28, 0, 0.78, noto(figure)) +
  label('WILD', 128, 222, 84, { fill: GOLD, max: 230 });

export default [
  {
    machine: 454,
    name: 'Night Carnival',
    level: 8,
    scenery: 'city',
    light: 'crimson night',
    frame: 'neon',
    symbols: ['own:microphone', 'own:cocktail', 'own:heels', 'own:notes', 'own:dice'],
    tune: { beatsAMinute: 102, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 454 },
    moreSymbols: {
      mask: 'performing-arts',
      spotlight: act('glowing-star', '#ffe46a'),
      ...Object.fromEntries(acts.map((figure, i) => [`act-${i}`, act(figure, ['#ff5ac8', '#5ad8ff', '#ffa04a'][i % 3]!)])),
    },
  },
] satisfies Face[];
