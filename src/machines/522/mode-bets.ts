import { bet } from '../../machine/entries.ts';
import { feature } from '../../machine/machine.ts';

/** The panel shows the bet of the free spins when they begin, and not while the reels still turn for them. */
export const modeBets = feature({
  play: {
    beforeReelsStop: ({ was }, { entries, smartBet }) => was === 'spin' && (() => entries.set(bet, smartBet.currentBet.totalBet)),
    freeSpinsBegin:
      (spin, { entries }) =>
      () =>
        entries.set(bet, spin.bet),
  },
});
