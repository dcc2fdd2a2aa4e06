import { type Colour, tones } from '../../../assets/draw/colours.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const dome = 'M14 138A114 108 0 0 1 242 138Q214 114 185 138Q157 114 128 138Q99 114 71 138Q42 114 14 138z';
const stripes =
  'M128 30Q40 52 42 126Q28 126 14 138A114 108 0 0 1 128 30zM128 30Q84 60 71 138Q99 114 128 138zM128 30Q172 60 185 138Q214 114 242 138A114 108 0 0 0 128 30z';

/** A beach umbrella with white stripes. */
const parasol = (colour: Colour) => (): Svg =>
  solid([{ d: 'M122 120H134V238A6 6 0 0 1 122 238z', c: ['#fff0c0', '#d8a050', '#8a5218'] }], { line: 12 }) +
  solid([{ d: dome, c: tones(colour), soft: 6 }], { line: 14 }) +
  path(stripes, { fill: '#ffffff', opacity: 0.88 }) +
  line('M128 30V18', '#fff0c0', 10, { 'stroke-linecap': 'round' });
const parasols = { 'parasol-red': parasol('red'), 'parasol-yellow': parasol('gold'), 'parasol-blue': parasol('blue') };

export default [
  {
    machine: 646,
    name: 'Parasol Weekend',
    level: 79,
    scenery: 'beach',
    light: 'golden afternoon',
    frame: 'icing',
    symbols: ['umbrella-on-ground', 'watermelon', 'volleyball', 'thong-sandal', 'cup-with-straw'],
    tune: { beatsAMinute: 86, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 646 },
    moreSymbols: parasols,
    pictures: { parasol: symbolDrawing(360, parasol('red')) },
  },
] satisfies Face[];
