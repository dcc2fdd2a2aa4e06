import { COLOURS, FRAME, type Tones, tones } from '../../../../../assets/draw/colours.ts';
import { landscape } from '../../../../../assets/faces/landscape.ts';
import { art } from '../../../../../assets/package.ts';
import { bell, clink, hat, mallet, run, sparkle, thump } from '../../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../../assets/sounds/track.ts';
import { beamPicture, bronze, silver, wheelPictures } from '../wheels.art.ts';

const paper: Tones = ['#fffaea', '#fbe6b8', '#d8a868'];
const ink: Tones = ['#8ab8f0', '#2c64b8', '#123476'];
const night: Tones = ['#8a94ff', '#3a3ac8', '#18186c'];
const dusk: Tones = ['#f0a8ff', '#a03ce0', '#4c1090'];

export default [
  art('Collectibles/Crafting', {
    pictures: {
      ...landscape('workshop', { machine: 23, scenery: 'workshop', light: 'copper lamplight' }),
      ...wheelPictures({
        tones: [tones('red'), paper, ink, tones('gold')],
        metal: bronze,
        lamps: ['#ffe25a', '#ff8a3c'],
        knob: [tones('red'), COLOURS.gold.slice(0, 3) as unknown as Tones],
        sign: 'scissors',
      }),
      beam: beamPicture(12),
    },
    sounds: {
      pick: effect(0.4, -22, (into) => (hat(into, { band: 2200, length: 0.06 }), run(into, [76, 83], 0.06, mallet, { length: 0.16 }))),
      tick: effect(0.08, -28, (into) => hat(into, { band: 2400, length: 0.04 })),
      counting: effect(
        0.3,
        -27,
        (into) => (clink(into, { note: 84 }), clink(into, { note: 88, at: 0.1 }), clink(into, { note: 91, at: 0.2 })),
      ),
      prize: effect(1.6, -16, (into) => {
        run(into, [60, 64, 67, 72, 76], 0.08, mallet, { length: 0.3 });
        thump(into, { at: 0.4 });
        run(into, [84, 88, 91], 0.1, bell, { at: 0.45 });
        sparkle(into, 0.5, 1, 20);
      }),
      locked: effect(0.35, -22, (into) => run(into, [66, 61], 0.09, mallet, { length: 0.14 })),
    },
  }),
  art('GlimCardsVer2/WoS', {
    pictures: {
      ...landscape('roof', { machine: 8, scenery: 'rooftops', light: 'starry navy' }),
      ...wheelPictures({
        tones: [night, dusk, tones('blue'), dusk],
        metal: silver,
        lamps: ['#ffffff', '#9ad0ff'],
        knob: [night, FRAME.slice(0, 3) as unknown as Tones],
        sign: 'glowing-star',
      }),
    },
  }),
];
