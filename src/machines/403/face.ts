import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { brass, chord, run, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const ingredients = ['tomato', 'onion', 'garlic', 'ear-of-corn', 'cheese-wedge'];
const dishes = {
  tacos: icon('taco', 180),
  burrito: icon('burrito', 180),
  chili: icon('curry-rice', 180),
  surprise: icon('takeout-box', 180),
};

export default [
  {
    machine: 403,
    name: 'Peppery Slopes',
    level: 31,
    scenery: 'volcano',
    light: 'scarlet sunset',
    frame: 'timber',
    symbols: ['hot-pepper', 'pot-of-food', 'taco', 'avocado', 'lime'],
    tune: { beatsAMinute: 105, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 403 },
    moreSymbols: Object.fromEntries(ingredients.map((name, i) => [`ingredient-${i}`, name])),
    pictures: { pot: icon('pot-of-food', 128), ...dishes },
    sounds: {
      fiesta: effect(2, -18, (into) => {
        run(into, [66, 70, 73, 78], 0.11, brass, { level: 0.7 });
        chord(into, [66, 70, 73, 78], brass, { at: 0.55, length: 0.9, level: 0.6 });
        for (const at of [0, 0.22, 0.55, 0.77]) thump(into, { at, level: 0.6 });
      }),
      sizzle: effect(1.1, -22, (into) => {
        play(into, { wave: 'noise', length: 1, attack: 0.03, fall: 2, band: 5200, cutTo: 2600, level: 1.2 });
        play(into, { wave: 'noise', at: 0.12, length: 0.3, fall: 5, band: 3000, level: 0.9 });
      }),
    },
  },
] satisfies Face[];
