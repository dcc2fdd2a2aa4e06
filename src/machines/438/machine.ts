import { lockedByBet } from '../../machine/kit/bet-lock.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { bolts, house } from './lodgers.ts';

/** The free spins of a party have a light of their own. */
export const party = 1;

/** Bolts of lightning wake four lodgers, who pay for it and in the end give a party. Behind some doors there is one already, behind others a ring. */
export const m438 = machine(438, {
  miniGame: 'rooms',
  bonusGame: 'ring',
  progressives: [0, 1, 2, 3],
  features: {
    lodgers: lockedByBet(bolts, { segment: 'PROGRESSIVE_FEATURE_438', over: house }),
    rooms: pickBonus({
      name: 'rooms',
      picture: 'symbols/438-door',
      prizes: [{ freeSpins: 7, mode: party }, { freeSpins: 12, mode: party }, { bets: 10 }, { bonus: 'ring' }, { bonus: 'ring' }],
    }),
    ring: machineGame({ name: 'ring', type: 'MonsterRing', asPrize: true }),
    freeSpins: freeSpins({ count: 8, modes: [0, party] }),
    megaWin: megaWin(),
  },
});
