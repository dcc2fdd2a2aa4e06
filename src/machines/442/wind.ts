import { lockedByBet } from '../../machine/kit/bet-lock.ts';
import { meter } from '../../machine/kit/meter.ts';
import { panel } from '../../machine/steps/panel.ts';

export const breeze = 13;

const { afterReelsStop: fill, ...bar } = meter({ name: 'wind', icons: [breeze], prizes: { 30: { bonus: 'kites' } }, moveMs: 500 });

/** Every breeze makes the wind grow before the wins are shown. While the bet is too low, nothing stirs. */
export const wind = lockedByBet(
  {
    ...bar,
    beforeWinLines: [fill, (m) => m.spin.next === 'spin' && panel.spin],
    brings: { pictures: { [breeze]: '442-breeze' } },
  },
  { segment: 'PROGRESSIVE_FEATURE_442', over: 'meter_wind', from: 2000 },
);
