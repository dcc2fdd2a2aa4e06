import { COLOURS, type Tones } from '../../../assets/draw/colours.ts';
import { medal, tierTones } from '../../../assets/draw/tiers.ts';
import { art, drawEach, drawing, icon } from '../../../assets/package.ts';
import { bell, brass, clink, crash, hat, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { beam, floor, foot, hub, lamps, pointer, rim, tent, wedge, wedgeTones } from './wheel.art.ts';

const large = { over: 0, maxScale: 1, detail: 0.8 };
const wedgeNames = Object.fromEntries(Object.keys(wedgeTones).map((name) => [name, name as keyof typeof wedgeTones]));

export default [
  art('MegaBonus', {
    pictures: {
      'tent-regular': drawing(1600, 1600, () => tent(['#18b4c4', '#0c5ea8'], '#0a1048'), large),
      'tent-golden': drawing(1600, 1600, () => tent(['#ffb52e', '#d0342a'], '#3a0434'), large),
      floor: drawing(1600, 420, floor, { over: 0, maxScale: 1 }),
      lamps: drawing(200, 110, lamps, { over: 0 }),
      ...drawEach(wedgeNames, 'wedge-', (name) => drawing(154, 294, () => wedge(name), { over: 0, maxScale: 1.6 })),
      beam: drawing(154, 294, beam, { over: 4, detail: 0.5 }),
      rim: drawing(660, 660, rim, { over: 24, maxScale: 1.5 }),
      hub: drawing(200, 200, () => hub(COLOURS.green.slice(0, 3) as unknown as Tones), { over: 16 }),
      'hub-golden': drawing(200, 200, () => hub(COLOURS.red.slice(0, 3) as unknown as Tones), { over: 16 }),
      pointer: drawing(96, 120, pointer),
      foot: drawing(420, 130, foot),
    },
    songs: {
      'music-regular': { beatsAMinute: 122, root: 60, scale: 'major', lead: 'bell', beat: 'club', seed: 24, busy: 0.6 },
      'music-golden': { beatsAMinute: 132, root: 65, scale: 'major', lead: 'mallet', beat: 'club', seed: 42, busy: 0.8 },
    },
    sounds: {
      tick: effect(0.08, -28, (into) => hat(into, { band: 2600, length: 0.04 })),
      launch: effect(1, -18, (into) => (thump(into, {}), run(into, [55, 60, 64, 67, 72, 76], 0.08, mallet, { length: 0.2 }))),
      grows: effect(1.1, -18, (into) => (run(into, [72, 76, 79, 84, 88], 0.06, bell), sparkle(into, 0.2, 0.7, 14))),
      black: effect(1.6, -16, (into) => {
        for (const note of [43, 50, 55]) brass(into, { note, length: 1 });
        sparkle(into, 0.3, 1, 16);
        clink(into, { note: 88, at: 0.25 });
      }),
      fanfare: effect(3, -14, (into) => {
        run(into, [67, 67, 72, 76], 0.15, brass, { length: 0.25 });
        for (const note of [67, 72, 76, 79]) brass(into, { at: 0.66, note, length: 1.7 });
        for (const time of [0, 0.3, 0.66]) thump(into, { at: time });
        crash(into, { at: 0.66 });
        sparkle(into, 0.8, 1.9, 30);
      }),
    },
  }),
  art('MegaBonus/IntroBadges', {
    pictures: {
      ...drawEach(tierTones, 'tier-', (tones) => drawing(160, 160, () => medal(tones))),
      wedges: icon('sparkles', 160),
      bonanza: icon('money-bag', 160),
      innerCircle: icon('crown', 160),
      club: icon('sports-medal', 160),
      friends: icon('people-hugging', 160),
    },
  }),
];
