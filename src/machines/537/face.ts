import { label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** Each kind of free spins burns in a colour of its own. */
const fires = ['#ff7a4a', '#ffc83a', '#5ae88a', '#5ab8ff', '#d87aff'];
const wildFeather = (i: number) => () =>
  halo(128, 120, 126, fires[i]!, 1) +
  at(34, -6, 0.74, noto('feather', 40 * i)) +
  label('WILD', 128, 208, 74, { fill: ['#ffffff', '#fff6c8', fires[i]!], max: 230 });

export default [
  {
    machine: 537,
    name: 'Ember Feathers',
    level: 1,
    scenery: 'volcano',
    light: 'flame sunrise',
    frame: 'lacquer',
    symbols: ['phoenix', 'fire', 'feather', 'egg', 'own:ruby'],
    tune: { beatsAMinute: 104, root: 58, scale: 'dorian', lead: 'bell', beat: 'hand', seed: 537 },
    moreSymbols: { volcano: 'volcano', ...Object.fromEntries(fires.map((_, i) => [`feather-${i}`, wildFeather(i)])) },
    pictures: { phoenix: icon('phoenix', 200), egg: icon('egg', 150) },
  },
] satisfies Face[];
