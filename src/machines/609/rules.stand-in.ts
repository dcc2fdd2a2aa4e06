import { cells } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { Random } from '../../runtime/random.ts';
import { balls, columnOf, freeSpace, inactive, inactiveReel, keyOfReel, reelIdOf, reelIds, scatter } from './hall.ts';
import { multiplierOf } from './wild-multipliers.ts';

const chanceOfBall = 0.055; // for each place that is still open
const worthOfBall = 0.3; // bets that it adds to the card
const bonusSpins = 3;
const chanceOfMultiplier = 0.3; // for each wild

/** Bingo: one of these is full. */
const lines = [0, 1, 2, 3, 4].flatMap((i) => [
  reelIds.filter((reelId) => columnOf(reelId) === i),
  reelIds.filter((reelId) => Math.floor(reelId / 5) === i),
]);
lines.push([0, 6, 12, 18, 24], [4, 8, 12, 16, 20]);

interface Item {
  readonly number: number;
  readonly freeSpins: number;
  isMarked: boolean;
}

/** Five of the first fifteen numbers in the first column, of the next fifteen in the second, and so on. One place holds free spins. */
function newItems(random: Random): Item[] {
  const numbers = balls.map((_, column) =>
    random
      .sample(
        Array.from({ length: 15 }, (_, i) => column * 15 + i + 1),
        5,
      )
      .sort((a, b) => a - b),
  );
  const reward = random.pick(reelIds.filter((reelId) => reelId !== inactiveReel));
  return reelIds.map((reelId) => {
    const isFree = reelId === inactiveReel;
    return {
      number: isFree ? 0 : numbers[columnOf(reelId)]![Math.floor(reelId / 5)]!,
      freeSpins: reelId === reward ? bonusSpins : 0,
      isMarked: isFree,
    };
  });
}

const cardOf = kept('bingo card', () => ({
  items: newItems(new Random(75)),
  coins: 0,
  delta: 0,
  won: 0,
  update: [] as { reelsLocation: string; number: number; freeSpins: number }[],
}));

const ordered = new WeakMap<ServerSpin, (reelId: number, item: Item) => boolean>();
const order = (wanted: (reelId: number, item: Item) => boolean) => (spin: ServerSpin) => void ordered.set(spin, wanted);

function landBalls(spin: ServerSpin): void {
  const card = cardOf(spin);
  const plain = new Set(spin.find(...spin.rulebook.paying));
  const isWanted = ordered.get(spin) ?? (() => !spin.deal && spin.random.chance(chanceOfBall));
  card.items.forEach((item, reelId) => {
    const reelsLocation = keyOfReel(reelId);
    if (item.isMarked || !plain.has(reelsLocation) || !isWanted(reelId, item)) return;
    item.isMarked = true;
    spin.set(reelsLocation, balls[columnOf(reelId)]!);
    card.update.push({ reelsLocation, number: item.number, freeSpins: item.freeSpins });
    if (item.freeSpins) spin.give({ freeSpins: item.freeSpins });
  });
  spin.values = card.update.map(({ reelsLocation, number }) => ({ type: 'ball', position: reelsLocation, value: number }));
}

export const serverRules: ServerRules = {
  features: {
    bingoCard: {
      always: (spin) => {
        const card = cardOf(spin);
        Object.assign(card, { delta: 0, won: 0, update: [] });
        if (!spin.turnsReels) return;
        if (spin.iconAt(keyOfReel(inactiveReel)) === scatter) spin.grid[inactive.reel]![0] = scatter; // it moves up, to where a reel turns
        spin.grid[inactive.reel]![inactive.line] = freeSpace;
        landBalls(spin);
        card.delta = Math.round(card.update.length * worthOfBall * spin.state.bet);
        card.coins += card.delta;
        if (!lines.some((line) => line.every((reelId) => card.items[reelId]!.isMarked))) return;
        spin.pay(card.coins / spin.state.bet);
        Object.assign(card, { won: card.coins, coins: 0, items: newItems(spin.random) });
      },
      tell: (spin) => {
        const { items, coins, delta, won, update } = cardOf(spin);
        const missing = lines.flatMap((line) => {
          const open = line.filter((reelId) => !items[reelId]!.isMarked);
          return open.length === 1 ? open : [];
        });
        spin.own['bingoCard'] = {
          items: items.map((item, reelId) => ({ reelsLocation: keyOfReel(reelId), ...item })),
          winAmount: coins,
          deltaWinAmount: delta,
          updateItemsData: update,
          anticipatedCellsData: [...new Set(missing)].map((reelId) => ({ reelsLocation: keyOfReel(reelId) })),
          bingoWinAmount: won,
        };
      },
      deals: {
        balls: order((reelId) => [1, 8, 15].includes(reelId)),
        bingo: order((reelId) => reelId < 5),
        rewardBall: order((_, { freeSpins }) => freeSpins > 0),
      },
    },
    wildMultipliers: {
      always: (spin) => {
        for (const cell of cells(spin, spin.rulebook.wild)) {
          if (reelIdOf(cell) !== inactiveReel && spin.random.chance(chanceOfMultiplier))
            spin.change(
              keyOfReel(reelIdOf(cell)),
              spin.random.weighted([
                [21, 3],
                [22, 1],
              ]),
              'randomWild',
            );
        }
      },
      afterWins: (spin) =>
        spin.multiplyLines(({ positions }) => positions.reduce((product, cell) => product * (multiplierOf[spin.iconAt(cell)] ?? 1), 1)),
      deals: {
        wildMultipliers: (spin) => {
          for (const cell of ['P_1_0', 'P_2_0']) spin.change(cell, 21, 'randomWild');
        },
      },
    },
  },
};
