import { type Tones, tones } from '../../../../../assets/draw/colours.ts';
import { art, drawEach, drawing, icon } from '../../../../../assets/package.ts';
import { bell, brass, crash, hat, run, sparkle, thump } from '../../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../../assets/sounds/track.ts';
import { beam, chain, crown, curtain, disc, emblem, hub, plate, poolTones, rim, stand, ticker, valance, velvet } from './royal.art.ts';

const gold: Tones = ['#fff0a0', '#ffbe1c', '#b85a04'];
const ivory: Tones = ['#fffdf0', '#f4dca8', '#a87a3c'];

/** Those who have won look like this to the others. */
const animals = ['fox', 'lion', 'tiger-face', 'cat-face', 'dog-face', 'panda', 'owl', 'unicorn', 'koala', 'penguin', 'frog', 'raccoon'];

export default [
  art('Jackpot', {
    pictures: {
      crown: drawing(256, 210, crown, { over: 24 }),
      curtain: drawing(480, 720, curtain, { over: 24, maxScale: 1 }),
      valance: drawing(160, 120, valance, { over: 0 }),
      chain: drawing(26, 70, chain, { over: 0 }),
      velvet: drawing(140, 140, velvet, { over: 0, detail: 0.5 }),
      ...drawEach(poolTones, 'plate-', (of) => drawing(120, 48, () => plate(of), { slice: [24, 0, 24, 0] })),
      'emblem-minor': drawing(128, 128, () => emblem(poolTones.minor, 'emerald')),
      'emblem-major': drawing(128, 128, () => emblem(poolTones.major, 'sapphire')),
      'emblem-grand': drawing(128, 128, () => emblem(poolTones.grand, 'diamond')),
      'emblem-super': drawing(128, 128, () => emblem(poolTones.super, 'ruby')),
      'wheel-1': drawing(600, 600, () => disc(30, [tones('red'), gold, ivory]), { maxScale: 1.5 }),
      'wheel-2': drawing(600, 600, () => disc(20, [poolTones.minor, gold, ivory, gold]), { maxScale: 1.5 }),
      'wheel-3': drawing(600, 600, () => disc(15, [poolTones.major, ivory, gold]), { maxScale: 1.5 }),
      ...drawEach({ 1: 30, 2: 20, 3: 15 }, 'beam-', (count) => drawing(600, 600, () => beam(count), { detail: 0.5 })),
      rim: drawing(600, 600, rim, { over: 24, maxScale: 1.5 }),
      hub: drawing(200, 200, hub),
      stand: drawing(560, 520, stand, { over: 12, maxScale: 1 }),
      ticker: drawing(80, 112, ticker),
      key: icon('key'),
    },
    songs: { 'music-wheels': { beatsAMinute: 118, root: 62, scale: 'major', lead: 'bell', beat: 'club', seed: 11, busy: 0.6 } },
    sounds: {
      tick: effect(0.08, -30, (into) => hat(into, { band: 3200, length: 0.04 })),
      stops: effect(1.6, -20, (into) => run(into, [84, 79, 76, 72, 67], 0.24, bell, { length: 0.4 })),
      fanfare: effect(3.2, -14, (into) => {
        run(into, [60, 64, 67, 72], 0.16, brass, { length: 0.3 });
        for (const note of [72, 76, 79, 84]) brass(into, { at: 0.72, note, length: 1.8 });
        for (const time of [0, 0.32, 0.72]) thump(into, { at: time });
        crash(into, { at: 0.72 });
        sparkle(into, 0.9, 2, 30);
      }),
    },
  }),
  art('Jackpot/Avatars', {
    pictures: Object.fromEntries(animals.map((name, i) => [`Avatar${i + 1}`, icon(name)])),
  }),
];
