import { sum } from '../../runtime/numbers.ts';
import { kept } from '../stand-in/kept.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import type { Coins } from './coin-grab.stand-in.ts';
import type { SpecialIconType } from './special-coins.ts';

const chance = 0.08; // that a new coin is a special one

const mine = kept('special coins', () => ({ promised: [] as SpecialIconType[], last: 'Booster' as Exclude<SpecialIconType, 'Repeater'> }));

/** The next respins bring these, one each. */
export const promiseSpecials = (spin: ServerSpin, types: readonly SpecialIconType[]): void => void (mine(spin).promised = [...types]);
export const promisedSpecial = (spin: ServerSpin): boolean => mine(spin).promised.length > 0;

/** Some of the fresh coins act on the others. Gives the bets that each coin has gained. */
export function playSpecialCoins(spin: ServerSpin, coins: Coins, fresh: readonly string[], types: readonly SpecialIconType[]) {
  const { random, state } = spin;
  const added: Record<string, number> = {};
  const plain = Object.keys(coins).filter((cell) => !coins[cell]!.jackpot);
  const raise = (cells: readonly string[], by: (cell: string) => number) => {
    const gains = cells.map((cell) => [cell, by(cell)] as const);
    for (const [cell, bets] of gains) [coins[cell]!.bets, added[cell]] = [coins[cell]!.bets + bets, (added[cell] ?? 0) + bets];
    return { values: Object.fromEntries(cells.map((cell) => [cell, Math.round(coins[cell]!.bets * state.bet)])) };
  };
  const effects = {
    Gatherer: (cell: string, others: string[]) => ({
      from: others,
      ...raise([cell], () => sum(others.map((each) => coins[each]!.bets))),
    }),
    Doubler: (_: string, others: string[]) => raise(random.sample(others, 3), (each) => coins[each]!.bets),
    Booster: (cell: string, others: string[]) => raise(others, () => coins[cell]!.bets),
    Reviver: () => ({ tries: ++state.respins.total }),
  };
  spin.own['specialIcons'] = fresh
    .filter((cell) => plain.includes(cell))
    .flatMap((position) => {
      const type = mine(spin).promised.shift() ?? (random.chance(chance) ? random.pick(types) : undefined);
      if (!type) return [];
      if (type !== 'Repeater') mine(spin).last = type;
      return {
        type,
        position,
        ...effects[mine(spin).last](
          position,
          plain.filter((cell) => cell !== position),
        ),
      };
    });
  return added;
}
