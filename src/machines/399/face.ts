import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

const scatter =
  (moon: string, more: () => Svg = () => '') =>
  (): Svg =>
    halo(128, 104, 122, '#ffe9a0', 0.75) + at(26, -4, 0.8, noto(moon)) + more() + label('SCATTER', 128, 208, 66, { fill: GOLD, max: 214 });
/** One wing on either side of the owl. */
const winged = (): Svg =>
  rays(128, 118, 124, 14, '#d8a8ff', 0.8) +
  `<g transform="rotate(-64 70 130)">${at(14, 62, 0.5, noto('feather'))}</g>` +
  `<g transform="matrix(-1 0 0 1 256 0) rotate(-64 70 130)">${at(14, 62, 0.5, noto('feather'))}</g>` +
  at(40, 0, 0.69, noto('owl')) +
  label('WILD', 128, 206, 88, { fill: GOLD, max: 230 });

export default [
  {
    machine: 399,
    name: 'Hoot Hollow',
    level: 36,
    scenery: 'forest',
    light: 'violet night',
    frame: 'timber',
    symbols: ['owl', 'mouse', 'feather', 'candle', 'books'],
    tune: { beatsAMinute: 117, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 399 },
    moreSymbols: {
      scatter: scatter('full-moon-face'), // for popups
      crescent: scatter('last-quarter-moon-face'),
      'half-moon': scatter('first-quarter-moon'),
      'full-moon': scatter('full-moon-face'),
      'night-moon': scatter('full-moon-face', () => at(70, 40, 0.48, noto('owl'))),
      winged,
    },
  },
] satisfies Face[];
