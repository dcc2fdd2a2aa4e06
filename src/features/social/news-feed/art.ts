import { COLOURS } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { at, turn } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { cork, lighthouseByNight, pin, rule, sheet } from './board.art.ts';

export default [
  art('NewsFeedIcon', { pictures: { logo: icon('rolled-up-newspaper', 96) } }),
  art('NewsFeed', {
    pictures: {
      cork: drawing(860, 450, () => cork(860, 450), { maxScale: 1.5 }),
      sheet: drawing(400, 240, () => sheet(400, 240), { slice: [30, 30, 30, 30], over: 14 }),
      pin: drawing(48, 48, () => pin(48, COLOURS.red.slice(0, 3)), { over: 8 }),
      rule: drawing(200, 12, () => rule(200), { slice: [10, 0, 10, 0] }),
      hero: symbolDrawing(
        320,
        () => at(10, 60, 0.72, noto('rolled-up-newspaper')) + turn(-8, 150, 120, at(60, -4, 0.82, noto('megaphone'))),
      ),
      play: icon('play-button', 120),
      lighthouse: drawing(260, 260, lighthouseByNight),
      reels: icon('locomotive', 260),
      kits: icon('luggage', 260),
      circle: icon('crown', 260),
      coins: icon('money-bag', 260),
    },
  }),
];
