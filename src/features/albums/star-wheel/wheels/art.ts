import { FRAME, type Tones, tones } from '../../../../../assets/draw/colours.ts';
import { landscape } from '../../../../../assets/faces/landscape.ts';
import { art, drawEach, drawing } from '../../../../../assets/package.ts';
import { bell, brass, crash, hat, mallet, run, sparkle, thump } from '../../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../../assets/sounds/track.ts';
import { disc, rim } from '../../../../bonus/look/wheel.art.ts';
import { beamPicture, bigStar, emerald, silver, wheelPictures } from '../wheels.art.ts';

const mint: Tones = ['#d8ffc8', '#3cc86a', '#0c6a4c'];
const teal: Tones = ['#a8f4f0', '#1c9aa8', '#0c4a6c'];
const steel: Tones = ['#ffffff', '#a8bce0', '#4c5c90'];
const slate: Tones = ['#c8d8ff', '#5c78c8', '#243a80'];
const gold: Tones = ['#fff8c0', '#ffc42a', '#c86a04'];
const amber: Tones = ['#ffdca0', '#f07a1c', '#8a2c08'];
const violet: Tones = ['#f0b8ff', '#a03ce8', '#480c8c'];
const night: Tones = ['#9aa4ff', '#3c40c8', '#16186c'];

const star = { jewel: ['#c8f4ff', '#2ab0ff', '#0c48b0'] as Tones };
const notes = { FIRST: 74, SECOND: 78, THIRD: 81 };

export default art('WheelOfStarsVer2', {
  pictures: {
    ...landscape('sky', { machine: 31, scenery: 'clouds', light: 'purple starlight' }),
    ...wheelPictures({
      tones: [mint, teal],
      metal: emerald,
      lamps: ['#ffffff', '#b8ffc8'],
      knob: [mint, star.jewel],
      sign: 'glowing-star',
    }),
    ...wheelPictures(
      { tones: [steel, slate], metal: silver, lamps: ['#ffffff', '#a8d0ff'], knob: [steel, star.jewel], sign: 'glowing-star' },
      '-silver',
    ),
    ...wheelPictures(
      { tones: [gold, amber], metal: FRAME, lamps: ['#ffffff', '#ffe25a'], knob: [gold, tones('red')], sign: 'glowing-star' },
      '-golden',
    ),
    small: drawing(600, 600, () => disc(Array.from({ length: 8 }, (_, i) => [violet, night][i % 2]!)), { over: 4, detail: 0.7 }),
    'small-rim': drawing(600, 600, () => rim(silver, 0, undefined, 40), { over: 10, detail: 0.7 }),
    'small-beam': beamPicture(8),
    beam: beamPicture(12),
    ...drawEach({ star: FRAME.slice(0, 3) as unknown as Tones, 'super-star': star.jewel }, '', (look) =>
      drawing(140, 144, () => bigStar(look), { over: 10 }),
    ),
  },
  sounds: {
    ...Object.fromEntries(
      Object.entries(notes).map(([name, note]) => [
        `pick-${name}`,
        effect(0.4, -21, (into) => (hat(into, { band: 2600, length: 0.04 }), bell(into, { note, length: 0.25 }))),
      ]),
    ),
    all: effect(1.2, -19, (into) => (run(into, [67, 71, 74, 78, 81, 86], 0.07, bell, {}), sparkle(into, 0.3, 0.8, 18))),
    tick: effect(0.08, -28, (into) => hat(into, { band: 3000, length: 0.04 })),
    launch: effect(1, -18, (into) => (thump(into, {}), run(into, [57, 62, 66, 69, 74, 78], 0.08, mallet, { length: 0.2 }))),
    win: effect(2.4, -15, (into) => {
      run(into, [66, 69, 74, 78], 0.12, brass, { length: 0.24 });
      for (const note of [69, 74, 78, 81]) brass(into, { at: 0.52, note, length: 1.3 });
      crash(into, { at: 0.52 });
      sparkle(into, 0.6, 1.6, 28);
    }),
  },
});
