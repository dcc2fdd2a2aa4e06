import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { bell, pluck } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** One step higher for each reel. */
const rising = (name: string, instrument: typeof bell, notes: readonly number[]) =>
  Object.fromEntries(
    notes.map((note, reel) => [
      `${name}-${reel}`,
      effect(0.9, -20, (into) => {
        instrument(into, { note, length: 0.7 });
        instrument(into, { note: note + 7, at: 0.09, length: 0.7, level: 0.6 });
      }),
    ]),
  );

export default [
  {
    machine: 481,
    name: 'Rabbits Unlimited',
    level: 35,
    scenery: 'stage',
    light: 'amethyst gloom',
    frame: 'neon',
    symbols: ['rabbit-face', 'top-hat', 'magic-wand', 'crystal-ball', 'black-cat'],
    tune: { beatsAMinute: 102, root: 59, scale: 'minor', lead: 'bell', beat: 'soft', seed: 481 },
    moreSymbols: { trick: 'joker', carrot: () => coin(128, 128, 118) + at(50, 46, 0.62, noto('carrot')) },
    pictures: { rabbit: icon('rabbit', 256), hat: icon('top-hat', 220) },
    sounds: { ...rising('scatter', bell, [62, 65, 69, 74, 77]), ...rising('trick', pluck, [50, 53, 57, 62, 65]) },
  },
] satisfies Face[];
