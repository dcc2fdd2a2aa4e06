import type { Tones } from '../../../assets/draw/colours.ts';
import { ballTones, lottoBall } from '../../../assets/draw/lotto-balls.ts';
import { at } from '../../../assets/draw/svg.ts';
import { medal, tierTones } from '../../../assets/draw/tiers.ts';
import { art, drawEach, drawing, icon } from '../../../assets/package.ts';
import { bell, brass, clink, crash, hat, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { footlight, glassBack, glassFront, pedestal, podium, spout, strongBall, swag, velvet } from './lotto.art.ts';
import { GOLDEN_COLOR } from './values.ts';

const large = { over: 0, maxScale: 1, detail: 0.8 };
const cloths: Readonly<Record<string, Tones>> = {
  free: ['#3ce8a0', '#0c9464', '#03402f'],
  deluxe: ['#ff6a84', '#c0143c', '#4c0424'],
};

export default [
  art('LottoBonus', {
    pictures: {
      ...drawEach(cloths, 'velvet-', (tones) => drawing(1600, 1600, () => velvet(tones), large)),
      ...drawEach(cloths, 'swag-', (tones) => drawing(240, 130, () => swag(tones), { over: 0 })),
      ...drawEach(cloths, 'pedestal-', (tones) => drawing(420, 170, () => pedestal(tones), { over: 16 })),
      ...drawEach(cloths, 'podium-', (tones) => drawing(200, 200, () => podium(tones), { over: 10, slice: [60, 80, 60, 40] })),
      ...Object.fromEntries(
        ballTones.map((tones, i) => [`ball-${i}`, drawing(128, 128, () => lottoBall(tones, i === GOLDEN_COLOR), { maxScale: 2 })]),
      ),
      'strong-ball': drawing(160, 160, strongBall),
      'glass-back': drawing(600, 600, glassBack, { over: 24, maxScale: 1.5 }),
      'glass-front': drawing(600, 600, glassFront, { over: 12, maxScale: 1.5 }),
      spout: drawing(150, 90, spout),
      footlight: drawing(120, 60, footlight, { over: 0 }),
    },
    songs: {
      'music-free': { beatsAMinute: 118, root: 62, scale: 'major', lead: 'mallet', beat: 'club', seed: 77, busy: 0.6 },
      'music-deluxe': { beatsAMinute: 126, root: 67, scale: 'lydian', lead: 'bell', beat: 'club', seed: 19, busy: 0.8 },
    },
    sounds: {
      /** Balls that knock against glass. */
      tumble: effect(2.6, -22, (into) => {
        for (let i = 0; i < 34; i++) mallet(into, { note: 88 + ((i * 7) % 12), at: i * 0.075 + ((i * 13) % 5) * 0.008, length: 0.05 });
        for (let i = 0; i < 20; i++) hat(into, { at: i * 0.13, band: 1800, length: 0.05 });
      }),
      drop: effect(0.4, -22, (into) => (mallet(into, { note: 84, length: 0.08 }), mallet(into, { note: 91, at: 0.09, length: 0.06 }))),
      drawn: effect(
        1.2,
        -16,
        (into) => (run(into, [60, 64, 67, 72, 76, 79], 0.07, bell), thump(into, { at: 0.42 }), sparkle(into, 0.4, 0.7, 16)),
      ),
      count: effect(0.09, -28, (into) => clink(into, { note: 92 })),
      badge: effect(1, -18, (into) => (run(into, [72, 76, 79, 84], 0.06, bell), sparkle(into, 0.2, 0.7, 14))),
      tier: effect(1.3, -17, (into) => {
        for (const note of [60, 67, 72]) brass(into, { note, length: 0.7 });
        sparkle(into, 0.3, 0.9, 18);
      }),
      fanfare: effect(3, -14, (into) => {
        run(into, [65, 69, 72, 77], 0.14, brass, { length: 0.25 });
        for (const note of [65, 69, 72, 77]) brass(into, { at: 0.6, note, length: 1.7 });
        for (const time of [0, 0.28, 0.6]) thump(into, { at: time });
        crash(into, { at: 0.6 });
        sparkle(into, 0.8, 1.9, 30);
      }),
    },
  }),
  // Small, since the lobby shows them long before the draw.
  art('LottoBonus/Soon', {
    pictures: Object.fromEntries(ballTones.map((tones, i) => [`ball-${i}`, drawing(78, 78, () => at(0, 0, 78 / 128, lottoBall(tones)))])),
  }),
  art('LottoBonus/Badges', {
    pictures: {
      ...drawEach(tierTones, 'tier-', (tones) => drawing(160, 160, () => medal(tones))),
      allBalls: icon('sparkles', 160),
      goldBall: icon('glowing-star', 160),
      club: icon('sports-medal', 160),
      clubV2: icon('trophy', 160),
      vip: icon('crown', 160),
    },
  }),
];
