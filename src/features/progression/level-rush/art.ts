import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, chord, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { ball, jackpot, rushLogo, rushStar, shootingStar, skyline, road } from './rush.art.ts';
import { page } from './theme.ts';

export default [
  art('LevelRushIcon', { pictures: { logo: symbolDrawing(96, rushLogo) } }),
  art('LevelRush', {
    pictures: {
      hero: symbolDrawing(332, shootingStar),
      skyline: drawing(1160, 606, () => skyline(1160, 606), { over: 0, maxScale: 1 }),
      road: drawing(page.width, page.height, () => road(page.width, page.height), { over: 0, maxScale: 1.5 }),
      star: symbolDrawing(128, () => rushStar(false)),
      'star-heat': symbolDrawing(128, () => rushStar(true)),
      ball: symbolDrawing(96, () => ball(false)),
      'ball-heat': symbolDrawing(96, () => ball(true)),
      'jackpot-mini': symbolDrawing(72, () => jackpot(0)),
      'jackpot-minor': symbolDrawing(72, () => jackpot(1)),
      'jackpot-major': symbolDrawing(72, () => jackpot(2)),
      runner: icon('running-shoe', 72),
      film: icon('clapper-board', 72),
    },
    sounds: {
      rush: effect(0.6, -26, (into) => run(into, [60, 64, 67, 72], 0.05, bell)),
      reached: effect(1, -20, (into) => chord(into, [72, 76, 79, 84], bell)),
    },
  }),
];
