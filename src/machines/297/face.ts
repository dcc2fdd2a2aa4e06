import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { at, lin, path } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** On a gold coin, with the word below it. */
const gilded = (name: string) => () =>
  path(oval(128, 118, 118), { fill: lin(['#fff6b8', '#ffcf3a', '#b8640c']) }) +
  path(oval(128, 118, 100), { fill: lin(['#b8640c', '#ffd84a', '#fff2a0']) }) +
  at(38, 14, 0.7, noto(name)) +
  label('WILD', 128, 204, 92, { fill: ['#ffffff', '#fff6c8', '#ffd24a'], max: 232 });

export default [
  {
    machine: 297,
    name: 'Heavy Sacks',
    level: 1,
    scenery: 'vault',
    light: 'warm gold',
    frame: 'brass',
    symbols: ['money-bag', 'bank', 'balance-scale', 'locked-with-key', 'briefcase'],
    tune: { beatsAMinute: 123, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 297 },
    moreSymbols: { 'gold-bag': gilded('money-bag'), 'gold-bank': gilded('bank'), 'gold-scale': gilded('balance-scale') },
  },
] satisfies Face[];
