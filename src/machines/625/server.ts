import { machineGameRules } from '../../machine/kit/machine-game.server.ts';
import type { Prize } from '../../machine/machine.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { commas } from '../../runtime/words.ts';

/** What may lie behind a door, and how often. */
const prizes: readonly (readonly [Prize, number])[] = [
  [{ bets: 3 }, 30],
  [{ bets: 5 }, 24],
  [{ bets: 10 }, 12],
  [{ freeSpins: 5 }, 14],
  [{ freeSpins: 8 }, 8],
  [{ bonus: 'jackpotMiniGame' }, 12],
];

const told = (prize: Prize, bet: number) =>
  'bets' in prize
    ? { kind: 'COINS', text: commas(prize.bets * bet) }
    : 'freeSpins' in prize
      ? { kind: 'FREE_SPINS', text: String(prize.freeSpins) }
      : { kind: 'JACKPOT', text: '' };

export const serverRules: ServerRules = {
  features: {
    selector: machineGameRules<{ readonly doors: readonly Prize[]; chosen?: number }>('selector', {
      begin: (random) => ({ doors: [0, 1, 2].map(() => random.weighted(prizes)) }),
      choices: () => [0, 1, 2],
      play: (game, door) => void (game.chosen = door),
      prize: ({ doors, chosen }) => (chosen === undefined ? undefined : doors[chosen]),
      tell: ({ doors, chosen }, bet) =>
        chosen === undefined
          ? {}
          : { doors: doors.map((prize) => told(prize, bet)), others: [0, 1, 2].filter((i) => i !== chosen).map((i) => `door_${i}`) },
    }),
  },
};
