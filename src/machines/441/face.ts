import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** The rarest first. */
const treasures = ['own:diamond', 'crown', 'own:ruby', 'own:sapphire', 'ring', 'amphora', 'coin'];

const rock = (): Svg =>
  solid([
    { d: 'M28 190L46 88L112 36L196 58L234 140L208 222L84 230z', c: ['#a8a0c0', '#645a84', '#2e2648'], soft: 8 },
    { d: 'M70 178L84 104L126 74L150 132L118 190z', c: ['#c4bcd8', '#7c7298', '#463c64'], soft: 4, seam: 4 },
    { d: 'M162 142L196 96L216 146L190 196z', c: ['#8a809e', '#544a72', '#2c2446'], soft: 4, seam: 4 },
  ]) + glint(92, 92, 14);

export default [
  {
    machine: 441,
    name: 'Lamplit Tunnels',
    level: 73,
    scenery: 'cave',
    light: 'moss green glow',
    frame: 'vine',
    symbols: ['own:lantern', 'badger', 'shovel', 'brown-mushroom', 'own:emerald'],
    tune: { beatsAMinute: 91, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 140441 },
    moreSymbols: {
      cart: 'own:cart',
      lamp: () => halo(128, 128, 128, '#ffd23a', 1) + at(14, 14, 0.89, noto('light-bulb')),
      rock,
      ...Object.fromEntries(treasures.map((figure, i) => [`treasure-${i}`, figure])),
    },
  },
] satisfies Face[];
