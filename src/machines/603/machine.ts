import { cashIcons } from '../../machine/kit/cash-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { precog } from '../../machine/kit/precog.ts';
import { jackpotIcons as jackpotCoins } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { coin, die, isWorthAShow, jackpotIcons, wild, withJackpotCoins } from './jackpot-coins.ts';
import { jester } from './jester.ts';

const coins = jackpotCoins(jackpotIcons);

/** A jester pays what he owes only when a wild is watching. */
export const m603 = machine(603, {
  pictures: { [die]: 'die', ...picturesByKind(jackpotIcons) },
  converters: [withJackpotCoins],
  stops: [coins],
  opening: [coins],
  anticipation: [
    { icons: [1], needs: 3, priority: 1 },
    { icons: [coin], needs: 4 },
  ],
  features: {
    precog: precog({ bets: 20, bigWinTypes: ['MEGA', 'EPIC'], detectors: [isWorthAShow] }),
    jackpotCoins: { takes: Object.values(jackpotIcons) },
    jester,
    debts: cashIcons({ icon: coin, beside: [wild], again: [die], jackpots: usualTiers, payback: 0.2 }),
    jackpots: jackpots(usualTiers, { fallsByLuck: false }), // after the coins, which tell their own
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
