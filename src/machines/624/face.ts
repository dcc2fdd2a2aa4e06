import { glint, halo } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A closed scallop, with room for its price. */
const shell = (): Svg =>
  solid([
    { d: 'M88 206H168L190 238H66z', c: ['#ffd8a8', '#e08a50', '#8a3c18'], seam: 5 },
    {
      d: 'M128 20C150 12 168 22 176 34C196 32 214 48 216 66C236 78 240 102 230 120C232 160 196 196 164 214H92C60 196 24 160 26 120C16 102 20 78 40 66C42 48 60 32 80 34C88 22 106 12 128 20z',
      c: ['#ffe0c0', '#f0946a', '#a83c3c'],
      soft: 10,
    },
    { d: 'M122 24H134L138 212H118z', c: ['#fff0dc', '#e87c5c'], seam: 0, high: 0.3 },
    { d: 'M74 42L84 38L112 212H100zM182 42L172 38L144 212H156z', c: ['#fff0dc', '#e87c5c'], high: 0.3 },
    { d: 'M34 90L42 80L94 210H84zM222 90L214 80L162 210H172z', c: ['#fff0dc', '#d86a54'], high: 0.3 },
  ]);

const pearl = (): Svg =>
  halo(128, 128, 124, '#ff9ae0', 0.7) +
  solid([
    { d: 'M20 132C24 200 78 236 128 236S232 200 236 132C200 160 56 160 20 132z', c: ['#ffd0b0', '#e8785c', '#8a2c3c'], soft: 9 },
    { d: oval(128, 116, 84), c: ['#ffffff', '#ffd8f0', '#b878c8'], round: true, soft: 10, seam: 6, gloss: [oval(98, 68, 24, 13)] },
  ]) +
  glint(176, 66, 26);

export default [
  {
    machine: 624,
    name: 'Deep Blue Lullaby',
    level: 64,
    scenery: 'ocean',
    light: 'navy water',
    colours: { panel: ['#0c84a0', '#083450'] },
    frame: 'stone',
    symbols: ['spouting-whale', 'squid', 'seal', 'fish', 'own:starfish'],
    tune: { beatsAMinute: 92, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 624 },
    moreSymbols: { coin: shell, shell, pearl, compass: 'compass' },
  },
] satisfies Face[];
