import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { bolt, lodgers, progressLevels, progressSizes } from './lodgers.ts';
import { party } from './machine.ts';
import { levelWins, partySpins } from './prizes.ts';

/** The room whose free spins are told by the bonus alone. */
const partyRoom = 1;

const houseOf = keptForBet('lodgers', () => ({ progress: lodgers.map(() => 0) }));

export const serverRules: ServerRules = {
  opening: { mapPrizes: partySpins.flatMap((freeSpins) => [...levelWins.map((bets) => ({ bets })), { freeSpins }]) },
  features: {
    lodgers: {
      icons: { [bolt]: 0.013 },
      always: (spin) => {
        const { progress } = houseOf(spin);
        for (const _ of spin.kind === 'spin' ? spin.find(bolt) : []) {
          const id = spin.random.next(lodgers.length);
          const now = ++progress[id]!;
          spin.pay(levelWins[(progressLevels[id] as readonly number[]).indexOf(now)] ?? 0);
          if (now < progressSizes[id]!) continue;
          progress[id] = 0;
          spin.finishProgressive(id, now);
          spin.winFreeSpins(partySpins[id]!, party);
        }
      },
      tell: (spin) => {
        houseOf(spin).progress.forEach((now, id) => spin.progressive(id, { PROGRESS: now, PROGRESS_SIZE: progressSizes[id]! }));
        houseOf.tell(spin, ({ progress }) => ({ levels: { ...progress } }));
      },
      deals: {
        wokenLodger: (spin) => {
          houseOf(spin).progress = progressLevels.map(([first]) => first - 1);
          spin.put(bolt, 1);
        },
        partyAtHome: (spin) => {
          houseOf(spin).progress = progressSizes.map((size) => size - 1);
          spin.put(bolt, 1);
        },
      },
    },
    rooms: {
      tell: (spin) => {
        if (spin.kind === 'bonus') spin.own['bonusChoosenRoom'] = spin.freeSpinsWon ? partyRoom : 0;
      },
    },
  },
};
