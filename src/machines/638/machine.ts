import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { awaitedStops } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { goldenDoll, upgradedScatters } from './upgraded-scatters.ts';

const [scatter, coin] = [1, 12];

/** Coins are collected on a board of fifteen reels, and golden dolls among them bring free spins. */
export const m638 = machine(638, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3, paysNothing: true },
  ],
  pictures: { [goldenDoll.icon]: '638-golden-doll' },
  anticipation: [
    { icons: [scatter], needs: 3, field: 0 },
    { icons: [coin], needs: 6, field: 0, possibleIconsAmountPerReels: [3, 3, 3, 3, 3], anticipatorId: 1 },
  ],
  anticipators: { 0: { dims: true, highlights: [scatter] }, 1: { dims: true } },
  sounds: awaitedStops(['638/knock']),
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: coinGrab({ icon: coin, field: 1, jackpots: usualTiers, extras: { goldenDoll } }),
    upgradedScatters,
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
