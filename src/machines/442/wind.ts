import { lockedByBet } from '../../machine/kit/bet-lock.ts';
import { meter } from '../../machine/kit/meter.ts';
import { panel } from '../../machine/steps/panel.ts';

export const breeze = 13;

const { afterReelsStop: fill, ...bar } = meter({
  name: 'wind',
  perBet: true,
  icons: [breeze],
  prizes: { 30: { bonus: 'kites' } },
  moveMs: 500,
});

/** Every breeze makes the wind grow before the wins are shown, and after it the player may spin on. Wins of free spins are shown first. While the bet is too low, nothing stirs. */
export const wind = lockedByBet(
  {
    ...bar,
    beforeWinLines: [fill, ({ spin: { was, next } }) => was === 'spin' && next === 'spin' && panel.spin],
    brings: { ...bar.brings, pictures: { [breeze]: '442-breeze' } },
  },
  { segment: 'PROGRESSIVE_FEATURE_442', over: 'meter_wind', from: 2000 },
);
