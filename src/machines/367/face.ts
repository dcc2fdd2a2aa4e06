import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { crash, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

/** A symbol that has turned wild says so. */
const turnedWild = (figure: () => Svg) => () =>
  at(24, -8, 0.82, figure()) + label('WILD', 128, 204, 92, { fill: ['#ffffff', '#fff6c8', '#ffd24a'], max: 232 });
/** The wild with a precious stone above it. */
const setWith = (stone: () => Svg) => () => at(14, 28, 0.89, symbols.wild()) + at(80, -6, 0.38, stone());
const steel = ['#ffffff', '#a8b4d0', '#58648c'];
/** A box with a plunger that sets the charges off. */
const charge = () =>
  solid([
    { d: box(114, 40, 28, 84, 6), c: steel },
    { d: box(44, 14, 168, 38, 16), c: steel, seam: 5 },
    { d: box(22, 104, 212, 134, 18), c: ['#ffd06a', '#f0901c', '#a04c08'], soft: 8 },
  ]) + label('TNT', 128, 180, 96, { max: 190 });

export default [
  {
    machine: 367,
    name: 'Short Fuse Quarry',
    level: 32,
    scenery: 'cave',
    light: 'ember red',
    frame: 'timber',
    symbols: ['own:dynamite', 'own:helmet', 'bomb', 'rock', 'own:ruby'],
    tune: { beatsAMinute: 93, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 367 },
    moreSymbols: {
      charge,
      'wild-3': turnedWild(symbols.helmet),
      'wild-4': turnedWild(() => noto('bomb')),
      'wild-6': turnedWild(symbols.ruby),
      'promo-wild-0': setWith(symbols.emerald),
      'promo-wild-1': setWith(symbols.sapphire),
      'promo-wild-2': setWith(symbols.ruby),
    },
    pictures: { rock: icon('rock', 220), charge: symbolDrawing(160, symbols.dynamite), blast: icon('collision', 240) },
    sounds: {
      explosion: effect(2, -18, (into) => {
        thump(into, { note: 50, to: 26, length: 0.5, level: 1 });
        play(into, { wave: 'noise', length: 1.5, fall: 3, band: 1200, cutTo: 300, level: 2.2 });
        crash(into, { level: 0.6 });
      }),
      tick: effect(0.2, -20, (into) => {
        play(into, { wave: 'noise', length: 0.03, band: 3200, level: 1.2 });
        play(into, { note: 84, length: 0.12, fall: 5 });
      }),
    },
  },
] satisfies Face[];
