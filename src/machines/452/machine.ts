import { lockedByBet } from '../../machine/kit/bet-lock.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
import { machine } from '../../machine/machine.ts';
import { bingo, infoButton, lockPlace, segment, showBingoInfo } from './bingo.ts';
import { chestsSoFar, countChests, findChest } from './vault.ts';

/** By the diamonds on a golden ticket. */
export const jackpotsByDiamonds = { 3: 'mini', 4: 'minor', 5: 'major' } as const;
/** In bets. */
export const jackpotWorth = { mini: 15, minor: 50, major: 250 };

/** Balls on the reels have the numbers of a bingo ticket. A full line opens the vault. */
export const m452 = machine(452, {
  converters: [countChests],
  features: {
    bingo: lockedByBet(bingo, { segment, over: lockPlace, lock: 'bet_up_lock' }),
    jackpots: jackpots(jackpotWorth, { fallsByLuck: false }),
    vault: pickRound({
      name: 'vault',
      alsoFound: findChest,
      counter: '452/chest',
      count: chestsSoFar,
      asPrize: true,
      values: [2, 2, 3, 3, 4, 6, 8, 15, 0, 0, 0, 0],
      closed: '452/locker',
      won: '452/jewels',
      lost: '452/cobweb',
    }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
  tooltips: { bingo: showBingoInfo },
  infoButtons: { [infoButton]: 'bingo' },
});
