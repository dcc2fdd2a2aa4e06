import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { hallArch, hero, logo, niche, stall, trophy } from './hall.art.ts';

export default [
  art('HallOfFame/Widget', {
    pictures: {
      logo: symbolDrawing(96, logo),
      'medal-BRONZE': icon('3rd-place-medal', 110),
      'medal-SILVER': icon('2nd-place-medal', 110),
      'medal-GOLD': icon('1st-place-medal', 110),
    },
  }),
  art('HallOfFame', {
    pictures: {
      ...Object.fromEntries([1, 2, 3, 4, 5].map((grade) => [`trophy-${grade}`, symbolDrawing(140, () => trophy(grade))])),
      niche: drawing(162, 136, () => niche(162, 136)),
      stall: drawing(860, 480, () => stall(860, 480), { over: 0, maxScale: 1.5 }),
      market: icon('shopping-bags', 110),
      gift: icon('wrapped-gift', 230),
      smash: icon('collision', 230),
      spins: icon('slot-machine', 64),
      wins: icon('clinking-beer-mugs', 64),
      'big-wins': icon('party-popper', 64),
      'free-spins': icon('admission-tickets', 64),
      'coins-won': icon('money-bag', 64),
      levels: icon('glowing-star', 64),
      streak: icon('fire', 64),
      quick: icon('stopwatch', 64),
    },
    sounds: {
      star: effect(0.9, -20, (into) => {
        [79, 84, 88].forEach((note, i) => bell(into, { note, at: i * 0.07 }));
        sparkle(into, 0.2, 0.5, 8);
      }),
    },
  }),
  art('HallOfFame/Arena', {
    pictures: {
      hero: drawing(336, 336, hero, { over: 20 }),
      hall: drawing(860, 480, () => hallArch(860, 480), { over: 0, maxScale: 1.5 }),
    },
  }),
];
