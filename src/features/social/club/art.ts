import { chest } from '../../../../assets/draw/treasure.ts';
import { art, type Drawings, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { bagOf, bagTones, buoy, crest, fans, twoBags } from './club.art.ts';

const levels = { 0: 0, 1: 1, 2: 2, 3: 3 };
const bags: Drawings = Object.fromEntries(
  bagTones.flatMap((_, first) => [
    [`single_cashback_level_${first}`, symbolDrawing(120, () => bagOf(bagTones[first]!))],
    ...bagTones.map((_, second) => [
      `double_cashback_level_${second}_and_level_${first}`,
      symbolDrawing(120, () => twoBags(second, first)),
    ]),
  ]),
);

export default [
  art('ClubV2/BadgeAnimations', {
    pictures: {
      ...drawEach(levels, 'crest-', (level) => symbolDrawing(300, () => crest(level))),
      PURCHASE: icon('shopping-bags', 120),
      TIME_BONUS: icon('wrapped-gift', 120),
      LEVEL_UP: icon('glowing-star', 120),
      CASHBACK: symbolDrawing(120, () => bagOf(bagTones[1]!)),
    },
  }),
  art('ClubV2/Arena', {
    pictures: {
      fans: drawing(860, 450, () => fans(860, 450), { over: 0, maxScale: 1.5 }),
      buoy: symbolDrawing(90, () => buoy(false)),
      'buoy-reached': symbolDrawing(90, () => buoy(true)),
      'final-prize': symbolDrawing(140, () => chest(true)),
    },
    sounds: {
      fills: effect(1.2, -22, (into) => run(into, [67, 71, 74, 79, 83], 0.16, bell)),
      reached: effect(1.6, -18, (into) => (run(into, [72, 76, 79, 84], 0.09, bell), sparkle(into, 0.3, 1, 18))),
    },
  }),
  art('ClubV2/Tab', {
    pictures: {
      ...bags,
      final_reward: symbolDrawing(100, () => chest(true)),
      buoy: symbolDrawing(60, () => buoy(false)),
      'buoy-reached': symbolDrawing(60, () => buoy(true)),
    },
  }),
];
