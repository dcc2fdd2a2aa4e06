import { range, sum } from '../../../runtime/numbers.ts';
import { playsBonusGame, typesIn } from '../../games.stand-in.ts';
import entries from './bonus-games.ts';

const typesWith = typesIn(entries);

// --- heads or tails ------------------------------------------------------------------------------------------------

/** Bets for each counted coin; about half of those that are left count in each round. */
const perCoin = [0.5, 1, 2, 5];
interface Tossed {
  readonly side: number;
  /** Missing until the coin has counted. */
  readonly round?: number;
}
interface Calls {
  round: number;
  coins: Tossed[];
}
const wonBy = ({ coins }: Calls) => sum(coins.map(({ round }) => (round === undefined ? 0 : perCoin[round]!)));
const isThrough = ({ round, coins }: Calls) => round === perCoin.length || coins.every((coin) => coin.round !== undefined);

export const cloverCoins = playsBonusGame<Calls>({
  types: typesWith('CloverCoins'),
  begin: () => ({ round: 0, coins: range(8).map((i) => ({ side: i % 2 })) }),
  choices: () => [0, 1],
  play(game, call, random) {
    const { round } = game;
    game.coins = game.coins.map((coin) => {
      if (coin.round !== undefined) return coin;
      const side = random.next(2);
      return side === call ? { side, round } : { side };
    });
    game.round++;
  },
  prize: (game) => (isThrough(game) ? { bets: wonBy(game) } : undefined),
  tell(game, bet, choice) {
    const told = game.coins.map(({ side, round }, itemId) => ({
      itemId,
      info: { feature: String(2 * (round ?? 0) + side), selected: round !== undefined },
    }));
    const isNew = (i: number) => game.coins[i]!.round === game.round - 1;
    return {
      roundId: game.round,
      items: told,
      selectedItems: choice === undefined && !isThrough(game) ? [] : told.filter((_, i) => isNew(i)),
      combinations: perCoin.map((bets, combinationId) => ({
        combinationId,
        info: { featureId: 0 },
        rewards: [{ type: 'COINS', value: bets * bet }],
      })),
      info: { roundId: game.round, seed: bet, totalWin: wonBy(game) * bet },
    };
  },
});

// --- dice ----------------------------------------------------------------------------------------------------------

const dice = 5;
const perStar = [1, 1, 2, 3, 8];
interface Pips {
  readonly stars: boolean[];
  /** Those that moved last. */
  rolled: number[];
  bets: number;
  isLastDie: boolean;
  hasStarted: boolean;
  isOver: boolean;
}
const starsIn = ({ stars }: Pips) => stars.filter(Boolean).length;

export const pips = playsBonusGame<Pips>({
  types: typesWith('TumblingPips'),
  begin: () => ({
    stars: range(dice).map(() => false),
    rolled: [],
    bets: 0,
    isLastDie: false,
    hasStarted: false,
    isOver: false,
  }),
  choices: () => [0],
  play(game, _, random) {
    const isFirst = !game.hasStarted;
    game.hasStarted = true;
    if (game.isLastDie) {
      game.isOver = !random.chance(0.3);
      game.isLastDie = false;
      game.rolled = [];
      if (!game.isOver) game.stars.fill(false);
      return;
    }
    const before = starsIn(game);
    game.rolled = range(dice).filter((die) => !game.stars[die]);
    for (const die of game.rolled) game.stars[die] = random.chance(0.34);
    // Nobody leaves the table without a star.
    if (isFirst && starsIn(game) === 0) game.stars[random.next(dice)] = true;
    const now = starsIn(game);
    for (let star = before; star < now; star++) game.bets += perStar[star]!;
    game.isLastDie = now === before || now === dice;
  },
  prize: ({ isOver, bets }) => (isOver ? { bets } : undefined),
  tell: (game, bet) => ({
    info: {
      levelType: game.isLastDie ? 'PLAY_AGAIN' : 'ROLL',
      diceBonusDiceItems: game.stars.map((isWinning, id) => ({
        id,
        state: [game.rolled.includes(id) ? 'ROLL' : 'STICK', ...(isWinning ? ['WINNING'] : [])],
      })),
      scaleMeterSize: dice,
      winAmount: game.bets * bet,
      roundId: Number(game.hasStarted),
    },
  }),
});

// --- free spins of the player's choice -----------------------------------------------------------------------------

/** Few that count much, or many that count little. */
const modes = [
  { freeSpins: 5, multiplier: 10 },
  { freeSpins: 8, multiplier: 6 },
  { freeSpins: 12, multiplier: 4 },
  { freeSpins: 20, multiplier: 2 },
];
interface Chosen {
  readonly chosen: number[];
  /** What lies behind the last one. */
  readonly hidden: number;
}
const modeOf = ({ chosen: [item], hidden }: Chosen) => (item === undefined ? undefined : modes[item] ? item : hidden);
const beginMode = (random: { next(bound: number): number }): Chosen => ({ chosen: [], hidden: random.next(modes.length) });
const playMode = ({ chosen }: Chosen, choice: number) => void chosen.push(choice);
const prizeOf = (game: Chosen) => {
  const mode = modeOf(game);
  return mode === undefined ? undefined : { freeSpins: modes[mode]!.freeSpins, mode: mode + 1 };
};
const fiveOf = (game: Chosen) => [...modes, modes[game.chosen.length > 0 ? game.hidden : 0]!];

export const banners = playsBonusGame<Chosen>({
  types: typesWith('CoronationBanners'),
  begin: beginMode,
  choices: () => range(5),
  play: playMode,
  prize: prizeOf,
  tell: (game, bet) => ({
    selectedItems: game.chosen.map((itemId) => ({ itemId })),
    combinations: fiveOf(game).map(({ freeSpins: amount, multiplier: value }, combinationId) => ({
      combinationId,
      complete: game.chosen.includes(combinationId),
      rewards: [
        {
          type: 'FREE_SPINS',
          value,
          info: { amount, fsMode: (combinationId === 4 ? game.hidden : combinationId) + 1, betValue: bet },
        },
      ],
    })),
  }),
});

export const balloons = playsBonusGame<Chosen>({
  types: typesWith('PastelBalloons'),
  begin: beginMode,
  choices: () => range(5),
  play: playMode,
  prize: prizeOf,
  tell: (game, bet) => ({
    selectedItems: range(5).map((itemId) => ({ itemId, info: { feature: String(itemId), selected: game.chosen.includes(itemId) } })),
    combinations: fiveOf(game).map(({ freeSpins: amount }, combinationId) => ({
      combinationId,
      complete: game.chosen.includes(combinationId),
      rewards: [{ type: 'FREE_SPINS', info: { amount, routeId: String((combinationId === 4 ? game.hidden : combinationId) + 1) } }],
    })),
    info: { multipliers: [...modes, modes[game.hidden]!].map(({ multiplier }) => multiplier), combinationsWinAmounts: [bet] },
  }),
});

const skies = [15, 6];
export const sunOrMoon = playsBonusGame<{ readonly chosen: number[] }>({
  types: typesWith('SunOrMoon'),
  begin: () => ({ chosen: [] }),
  choices: () => [0, 1],
  play: ({ chosen }, choice) => void chosen.push(choice),
  prize: ({ chosen: [side] }) => (side === undefined ? undefined : { freeSpins: skies[side]!, mode: side + 1 }),
  tell: ({ chosen }) => ({
    selectedItems: chosen.map((itemId) => ({ itemId })),
    combinations: skies.map((amount, combinationId) => ({
      combinationId,
      complete: chosen.includes(combinationId),
      rewards: [{ type: 'FREE_SPINS', info: { amount } }],
    })),
  }),
});
