import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import { pearl } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** What hides in a shell, nobody sees. */
const hidden = (name: string, tint: string) => (): Svg => halo(128, 128, 128, tint, 0.9) + at(26, 26, 0.8, noto(name)) + glint(190, 60, 26);

export default [
  {
    machine: 427,
    name: 'Sideways Shuffle',
    level: 59,
    scenery: 'beach',
    light: 'turquoise noon',
    colours: { panel: ['#f0603c', '#701c20'] },
    frame: 'timber',
    symbols: ['crab', 'own:starfish', 'spiral-shell', 'bucket', 'umbrella-on-ground'],
    tune: { beatsAMinute: 113, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 427 },
    moreSymbols: {
      pearl: () => halo(128, 128, 126, '#c8fff8', 0.9) + pearl(),
      'closed-shell': hidden('oyster', '#ffd84a'),
      hat: hidden('womans-hat', '#ff8ad0'),
    },
    pictures: {
      walker: icon('crab', 160),
      umbrella: icon('umbrella-on-ground', 128),
      palm: icon('palm-tree', 128),
      sandcastle: icon('castle', 128),
      boat: icon('sailboat', 128),
      island: icon('desert-island', 160),
      chest: icon('treasure-chest', 128),
    },
  },
] satisfies Face[];
