import { gamble } from '../../bonus/games/wheels/stand-in.ts';
import { wonCells } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { blueDie, goldDie } from './dice.ts';

const chanceOfDice = 0.16; // of wins
const chanceOfGold = 1 / 260;
const faces: [number, weight: number][] = [2, 3, 4, 5, 6].map((pips) => [pips, 1 / pips ** 2]);

interface Die {
  readonly position: string;
  readonly winType: 'multiplier' | 'jackpot';
  readonly value: number;
}
const lastDice = kept('dice', () => ({ told: [] as Die[] }));
const promised = new WeakMap<ServerSpin, { blue: number; gold: boolean }>();

/** Dice lie where they take nothing away from a line. */
function throwDice(spin: ServerSpin, blue: number, gold: boolean): void {
  const onLines = wonCells(spin);
  const free = spin.random.shuffle(spin.cells.filter((cell) => isPlain(spin, cell) && !onLines.has(cell)));
  const dice = free.slice(0, blue).map((position): Die => ({ position, winType: 'multiplier', value: spin.random.weighted(faces) }));
  const initialWin = spin.won;
  const multiplier = sum(dice.map(({ value }) => value));
  if (multiplier > 0) spin.multiplyLines(() => multiplier);
  const multipliedWin = spin.won - initialWin;
  if (gold && free.length > dice.length) {
    const tiers = Object.entries(usualTiers);
    const tier = spin.random.weighted(tiers.map(([name, bets]): [string, number] => [name, 1 / bets]));
    dice.push({ position: free[dice.length]!, winType: 'jackpot', value: tiers.length - 1 - tiers.findIndex(([name]) => name === tier) });
    winJackpot(spin, tier);
  }
  for (const { position, winType } of dice) spin.set(position, winType === 'jackpot' ? goldDie : blueDie);
  spin.trigger('INITIAL_WIN_INFO', 'DELTA_WIN', [initialWin]);
  spin.trigger('MULTIPLIED_WIN_INFO', 'DELTA_WIN', [multipliedWin]);
  lastDice(spin).told = dice;
}

const promise =
  (blue: number, gold: boolean): Deal =>
  (spin) => {
    spin.rulebook.deals['win']!(spin);
    promised.set(spin, { blue, gold });
  };

export const serverRules: ServerRules = {
  bonusGames: [gamble],
  icons: { [blueDie]: 0, [goldDie]: 0 },
  features: {
    dice: {
      always: (spin) => void (lastDice(spin).told = []),
      afterWins: (spin) => {
        const { random, deal, lines } = spin;
        if (!spin.turnsReels) return;
        const { blue, gold } = promised.get(spin) ?? {
          blue: !deal && lines.length > 0 && random.chance(chanceOfDice) ? 1 + random.next(2) : 0,
          gold: !deal && random.chance(chanceOfGold),
        };
        if (blue || gold) throwDice(spin, blue, gold);
      },
      tell: (spin) => {
        const { told } = lastDice(spin);
        if (told.length > 0) spin.own['dice'] = told;
      },
      deals: { oneDie: promise(1, false), twoDice: promise(2, false), goldenDie: promise(0, true), allDice: promise(2, true) },
    },
  },
};
