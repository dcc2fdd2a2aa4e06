import { oval } from '../../../assets/draw/shapes.ts';
import { each, path, rad, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** The sun above the sea, cut by bands of haze. */
const sun = (): Svg =>
  path(oval(128, 128, 120), { fill: rad(['#fff6b0', '#ffb05a', '#ff4a8a'], [0.5, 0.2, 0.9]), stroke: '#ffe0c0', 'stroke-width': 6 }) +
  each(4, (i) =>
    path(`M${14 + i * 12} ${150 + i * 24}h${228 - i * 24}v${5 + i * 2}h${-(228 - i * 24)}z`, { fill: '#7a1c6a', opacity: 0.5 }),
  );

export default [
  {
    machine: 534,
    name: 'Pink Promenade',
    level: 1,
    scenery: 'beach',
    light: 'pink dusk',
    frame: 'neon',
    symbols: ['flamingo', 'sunglasses', 'soft-ice-cream', 'womans-hat', 'palm-tree'],
    tune: { beatsAMinute: 112, root: 61, scale: 'major', lead: 'mallet', beat: 'club', seed: 534 },
    pictures: { sun: symbolDrawing(340, sun) },
  },
] satisfies Face[];
