import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { stars } from '../../bonus/games/match-picks/stars.ts';

/** Each stands in the limelight. */
const acts = ['accordion', 'saxophone', 'trumpet', 'long-drum', 'clown-face', 'person-juggling'];
const lights = ['#ff5ac8', '#5ad8ff', '#ffa04a'];
const act = (figure: () => Svg, i: number) => () =>
  halo(128, 112, 124, lights[i % 3]!, 0.9) +
  rays(128, 112, 124, 12, '#ffffff', 0.5) +
  at(28, 0, 0.78, figure()) +
  label('WILD', 128, 222, 84, { fill: GOLD, max: 230 });

export default [
  {
    machine: 454,
    name: 'Night Carnival',
    level: 8,
    scenery: 'boulevard',
    light: 'crimson night',
    frame: 'neon',
    symbols: ['own:microphone', 'own:cocktail', 'own:heels', 'own:notes', 'own:dice'],
    tune: { beatsAMinute: 102, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 454 },
    moreSymbols: {
      mask: 'performing-arts',
      spotlight: act(() => noto('glowing-star'), 2),
      ...Object.fromEntries(stars.map((name, i) => [`star-${i}`, act(symbols[name], i)])),
      ...Object.fromEntries(acts.map((name, i) => [`act-${i}`, act(() => noto(name), i)])),
    },
  },
] satisfies Face[];
