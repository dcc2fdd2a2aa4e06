import { halo } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** A tank of rocket fuel, with room for its price on the belt. */
const fuel = (light: string, middle: string, dark: string) => (): Svg =>
  halo(128, 128, 124, middle, 0.5) +
  solid([
    { d: box(88, 14, 80, 36, 12), c: ['#ffffff', '#b8c4d8', '#4a5878'], seam: 5 },
    { d: box(40, 36, 176, 190, 46), c: [light, middle, dark], dir: [0, 0, 1, 0.4], soft: 10, gloss: [oval(74, 86, 12, 28)] },
    { d: box(30, 98, 196, 74, 20), c: ['#3a3464', '#221c44', '#100a28'], seam: 6 },
  ]);

const moreSymbols = {
  coin: fuel('#fff0a0', '#f0a818', '#8a4a04'),
  'fuel-green': fuel('#c8ff9a', '#34b82e', '#0a541c'),
  'fuel-blue': fuel('#a8e8ff', '#1c8cf0', '#08308a'),
  'fuel-cash': fuel('#fff0a0', '#f0a818', '#8a4a04'),
  'fuel-red': fuel('#ffb09a', '#ec2c34', '#7a0620'),
};
const pictures = { rocket: icon('rocket', 256) };

export default [
  {
    machine: 614,
    name: 'Countdown Cadets',
    level: 1,
    scenery: 'space',
    light: 'navy starlight',
    frame: 'brass',
    symbols: ['rocket', 'satellite', 'ringed-planet', 'full-moon', 'glowing-star'],
    tune: { beatsAMinute: 102, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 614 },
    moreSymbols,
    pictures,
  },
  {
    machine: 641,
    name: 'Cadets in Orbit',
    level: 72,
    scenery: 'space',
    light: 'golden evening',
    frame: 'crystal',
    symbols: ['astronaut-medium-skin-tone', 'rocket', 'globe-showing-americas', 'satellite', 'wrench'],
    tune: { beatsAMinute: 91, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 641 },
    moreSymbols,
    pictures,
  },
] satisfies Face[];
