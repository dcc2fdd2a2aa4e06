import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { progressMap, windyDay } from './progress-map.ts';

const calmDay = 0;
const scatterMiniGame = 'scatterMiniGame';
/** What three scatters let the player choose from. */
export const days = [
  { freeSpins: 10, mode: calmDay },
  { freeSpins: 6, mode: windyDay },
] as const;

/** Carps of cloth fly on one field on calm days and on two when the wind blows, and swim up a river of prizes. */
export const m599 = machine(599, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3 },
  ],
  plays: [({ kind, mode }) => (kind === 'freeSpin' && mode === windyDay ? [0, 1] : undefined)],
  freeSpinModes: { freeSpin: calmDay, 'freeSpin/windy': windyDay },
  features: {
    jackpots: jackpots(usualTiers, { tierIcons: { mini: 20, minor: 21, major: 22, grand: 23 }, fallsByLuck: false }),
    windyDays: pickBonus({ name: scatterMiniGame, prizes: days, open: true }),
    freeSpins: freeSpins({ count: 5, chosenIn: scatterMiniGame, modes: [calmDay, windyDay] }),
    progressMap,
    kites: pickBonus({
      name: 'kites',
      picture: '599/kite',
      prizes: [{ bets: 8 }, { bets: 12 }, { bets: 20 }, { jackpot: 'mini' }, { jackpot: 'minor' }],
      asPrize: true,
    }),
    megaWin: megaWin(),
  },
});
