import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** A scatter that is hot enough to fly into the basket. */
const hot = (light: string) => () =>
  halo(128, 128, 128, light, 1) +
  at(6, -14, 0.95, noto('fire')) +
  at(58, 74, 0.56, noto('basketball')) +
  label('SCATTER', 128, 234, 50, { fill: GOLD, max: 244 });

export default [
  {
    machine: 428,
    name: 'Buzzer Basket',
    level: 7,
    scenery: 'stadium',
    light: 'amber floodlights',
    colours: { panel: ['#7c34c0', '#2c1058'] },
    frame: 'timber',
    symbols: ['basketball', 'running-shoe', 'trophy', 'megaphone', 'billed-cap'],
    tune: { beatsAMinute: 120, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 428 },
    moreSymbols: { 'hot-ball': hot('#ffd84a'), 'hotter-ball': hot('#ff7a3a'), 'hottest-ball': hot('#ff4ad0') },
    pictures: { ball: icon('basketball', 160) },
  },
] satisfies Face[];
