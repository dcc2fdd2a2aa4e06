import { machineGameRules } from '../../machine/kit/machine-game.stand-in.ts';
import type { Prize } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { selector } from './machine.ts';
import { goldScatter, greenScatter } from './scatter-pay.ts';

/** What lies behind the doors, in any order. */
const prizes = [{ freeSpins: 10 }, { deal: 'coinGrab' }, { bonus: 'jackpotMiniGame' }] as const satisfies readonly Prize[];
const kindOf = (prize: (typeof prizes)[number]) => ('freeSpins' in prize ? 'FREE_SPINS' : 'deal' in prize ? 'COIN_GRAB' : 'JACKPOT');

/** In bets. The higher, the rarer. */
const [greenBets, goldBets] = [
  [1, 2, 3],
  [3, 5, 8, 15],
];
/** For each cell of a free spin. */
const [greenChance, goldChance] = [0.03, 0.012];
/** So many golden idols at once win a jackpot, too. */
const jackpotFor: Readonly<Record<number, string>> = { 2: 'mini', 3: 'minor', 4: 'major', 5: 'grand' };

const idols = kept('idols', () => ({ green: 0, golden: [] as number[], promised: 0 }));
const draw = ({ random }: ServerSpin, values: readonly number[]) => random.weighted(values.map((bets) => [bets, 1 / bets]));

function payIdols(spin: ServerSpin): void {
  const mine = idols(spin);
  if (spin.kind === 'spin') Object.assign(mine, { green: 0, golden: [] });
  if (spin.kind === 'freeSpin') {
    for (const cell of spin.find(...spin.rulebook.paying)) {
      if (spin.random.chance(greenChance)) spin.set(cell, greenScatter);
      else if (spin.random.chance(goldChance)) spin.set(cell, goldScatter);
    }
    if (mine.promised) spin.put(goldScatter, mine.promised);
    mine.promised = 0;
    mine.golden = spin.find(goldScatter).map(() => draw(spin, goldBets));
    spin.pay(mine.green * spin.find(greenScatter).length + sum(mine.golden));
    const jackpot = jackpotFor[Math.min(mine.golden.length, 5)];
    if (jackpot) spin.give({ jackpot });
  }
  if (!mine.green && spin.state.freeSpins.left > 0) mine.green = draw(spin, greenBets);
}

export const serverRules: ServerRules = {
  features: {
    scatterPay: {
      always: payIdols,
      deals: {
        goldIdols: (spin) => {
          spin.winFreeSpins(2);
          idols(spin).promised = 5;
        },
      },
      tell: (spin) => {
        const { green, golden } = idols(spin);
        const coins = (bets: number) => Math.round(bets * spin.state.bet);
        spin.own['greenScatValue'] = coins(green);
        spin.ofField[0] = { goldScatValues: golden.map(coins) };
      },
    },
    selector: machineGameRules<{ doors: (typeof prizes)[number][]; chosen?: number }>(selector, {
      begin: (random) => ({ doors: random.shuffle([...prizes]) }),
      choices: () => [0, 1, 2],
      play: (game, door) => void (game.chosen = door),
      prize: ({ doors, chosen }) => (chosen === undefined ? undefined : doors[chosen]),
      tell: ({ doors, chosen }) =>
        chosen === undefined
          ? {}
          : {
              doors: doors.map((prize) => ({ kind: kindOf(prize) })),
              others: [0, 1, 2].filter((i) => i !== chosen).map((i) => `item_${i}`),
            },
    }),
  },
};
