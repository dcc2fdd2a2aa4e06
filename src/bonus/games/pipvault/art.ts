import { at } from '../../../../assets/draw/svg.ts';
import { art, drawEach, drawing } from '../../../../assets/package.ts';
import { bell, clink, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { badge, die, gems, goldBorder, plate, stand, vault } from './die.art.ts';

/** One turn of the die, in so many pictures. */
const steps = Array.from({ length: 11 }, (_, i) => i + 1);

export default art('DiceBonus', {
  pictures: {
    vault: drawing(1600, 1600, vault, { maxScale: 1, detail: 0.7 }),
    // The door is as wide as the screen, and stands below the plates.
    'vault-upright': drawing(1000, 1600, () => at(-300, 0, 1, vault({ door: 0.74, y: 867 })), { over: 0, maxScale: 1, detail: 0.7 }),
    ...drawEach(gems, 'die-', (tones) => drawing(400, 400, () => die(tones), { over: 12 })),
    ...Object.fromEntries(
      Object.entries(gems).flatMap(([name, tones]) =>
        steps.map((step) => [`${name}-${step}`, drawing(400, 400, () => die(tones, step * 30), { over: 12, maxScale: 0.6 })]),
      ),
    ),
    stand: drawing(520, 150, stand),
    plate: drawing(96, 96, plate, { slice: [28, 28, 28, 28] }),
    'gold-border': drawing(96, 96, goldBorder, { slice: [30, 30, 30, 30] }),
    badge: drawing(200, 200, badge),
    small: drawing(80, 80, () => at(0, 0, 0.2, die(gems.emerald))),
  },
  sounds: {
    roll: effect(1.5, -17, (into) => {
      run(into, [66, 70, 64, 72, 67, 73, 66], 0.13, mallet, { length: 0.12 });
      run(into, [100, 96, 103, 98, 101], 0.17, hat, { length: 0.06, band: 3600 });
    }),
    lands: effect(1, -15, (into) => (thump(into, { note: 44 }), clink(into, { note: 84, at: 0.03 }), bell(into, { note: 76, at: 0.06 }))),
    extra: effect(1.2, -16, (into) => (run(into, [76, 80, 83, 88], 0.07, bell), sparkle(into, 0.25, 0.7, 12))),
  },
});
