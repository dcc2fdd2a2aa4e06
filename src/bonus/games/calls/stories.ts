import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

export default stories(
  {},
  {
    'heads or tails, before it': { ...playsHeld('CloverCoins'), sees: 'btn_start' },
    'heads or tails': {
      ...playsHeld('CloverCoins', {
        round: 2,
        coins: [
          { side: 0, round: 0 },
          { side: 1 },
          { side: 0, round: 0 },
          { side: 0 },
          { side: 1, round: 1 },
          { side: 1 },
          { side: 0, round: 0 },
          { side: 0 },
        ],
      }),
      sees: 'btn_heads',
    },
    'dice, before them': { ...playsHeld('TumblingPips'), sees: 'btn_back' },
    dice: {
      ...playsHeld('TumblingPips', {
        stars: [true, false, true, false, false],
        rolled: [0, 2],
        bets: 2,
        isLastDie: false,
        hasStarted: true,
        isOver: false,
      }),
      sees: 'item_0',
    },
    banners: { ...playsHeld('CoronationBanners'), sees: 'item_0' },
    'the unknown banner': { ...playsHeld('CoronationBanners'), taps: ['item_4'], sees: 'btn_backToGame' },
    balloons: { ...playsHeld('PastelBalloons'), sees: 'item_0' },
    'a balloon is chosen': { ...playsHeld('PastelBalloons'), taps: ['item_1'], sees: 'btn_start' },
    'sun or moon': { ...playsHeld('SunOrMoon'), taps: ['btn_close'], sees: 'item_0' },
  },
);
