import { art, drawEach, drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, clink, mallet, run, sparkle } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { capsule, colours, openCapsule, plate, shop } from './capsules.art.ts';

const byNumber = Object.fromEntries(colours.map((colour, i) => [i, colour]));

export default art('Gacha/PickScreen', {
  pictures: {
    shop: drawing(1600, 720, () => shop(1600, 720), { over: 0, maxScale: 1 }),
    'shop-upright': drawing(720, 1600, () => shop(720, 1600), { over: 0, maxScale: 1 }),
    ...drawEach(byNumber, 'capsule-', (colour) => symbolDrawing(170, () => capsule(colour))),
    open: symbolDrawing(170, () => openCapsule(colours[1])),
    plate: drawing(170, 40, () => plate(170), { over: 10 }),
    shelf: drawing(480, 40, () => plate(480), { over: 10 }),
  },
  songs: { music: { beatsAMinute: 128, root: 64, scale: 'lydian', lead: 'bell', beat: 'club', seed: 40, busy: 0.7 } },
  sounds: {
    open: effect(0.8, -21, (into) => {
      clink(into, { note: 79 });
      run(into, [72, 76, 79, 84], 0.06, bell, { at: 0.08 });
      sparkle(into, 0.2, 0.5, 10);
    }),
    roll: effect(0.4, -25, (into) => run(into, [74, 76, 79], 0.05, mallet)),
  },
});
