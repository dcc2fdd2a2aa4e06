import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const potOf = (plant: Svg): Svg =>
  plant +
  '<path d="M66 168H190L174 246Q172 252 166 252H90Q84 252 82 246Z" fill="#c8602c" stroke="#5e2410" stroke-width="8" stroke-linejoin="round"/>' +
  '<path d="M92 178H112L120 242H102Z" fill="#f0a070" opacity=".7"/>' +
  '<rect x="52" y="140" width="152" height="36" rx="10" fill="#e07c40" stroke="#5e2410" stroke-width="8"/>' +
  '<rect x="64" y="148" width="128" height="8" rx="4" fill="#ffc090" opacity=".8"/>';
/** The same pot from sowing to bloom. */
const plants = (flower: string) => ({
  sprout: symbolDrawing(168, () => potOf(at(84, 66, 0.34, noto('seedling')))),
  plant: symbolDrawing(168, () => potOf(at(48, 0, 0.62, noto('seedling')))),
  bloom: symbolDrawing(168, () => potOf(at(84, 66, 0.34, noto('seedling')) + at(42, -14, 0.67, noto(flower)))),
});
const moreSymbols = { water: 'droplet', clover: 'four-leaf-clover' };

export default [
  {
    machine: 396,
    name: 'Five Meadows',
    level: 1,
    scenery: 'meadow',
    light: 'fresh morning',
    frame: 'bulbs',
    symbols: ['own:sunflower', 'own:butterfly', 'own:basket', 'own:ladybug', 'own:apple'],
    tune: { beatsAMinute: 110, root: 67, scale: 'major', lead: 'mallet', beat: 'hand', seed: 7 },
    moreSymbols,
    pictures: plants('sunflower'),
  },
  {
    machine: 479,
    name: 'Five Meadows in Winter',
    level: 4,
    scenery: 'ice',
    light: 'lilac dawn',
    frame: 'crystal',
    symbols: ['own:igloo', 'own:lantern', 'own:mittens', 'own:apple', 'own:snowflake'],
    tune: { beatsAMinute: 90, root: 62, scale: 'minor', lead: 'bell', beat: 'none', seed: 479 },
    moreSymbols,
    pictures: plants('cherry-blossom'),
  },
] satisfies Face[];
