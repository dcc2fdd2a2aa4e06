import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { playsBonusGame, typesIn } from '../../games.stand-in.ts';
import entries from './bonus-games.ts';
import { oneSpinRules, type ServerSector, type TurnedWheel } from './one-spin.stand-in.ts';

const typesWith = typesIn(entries);

/** The more it brings, the rarer it is. */
const coins = (bets: number): ServerSector => ({
  chance: 1 / bets,
  prize: { bets },
  reward: (bet) => ({ type: 'COINS', value: bets * bet, info: { amount: bets * bet } }),
});

const multiplier = (value: number): ServerSector => ({
  chance: 1 / value,
  prize: { bets: value },
  reward: { type: 'COINS_MULTIPLIER', value },
});
/** The machine that has asked pays its win again; the service counts it for the machine. */
const again = (repeatWin: number): ServerSector => ({
  chance: 0.5 / repeatWin,
  prize: { bets: repeatWin },
  reward: { type: 'REPEAT_WIN', info: { extras: { repeatWin } } },
});
export const record = oneSpinRules(typesWith('RepeatWinWheel0'), [
  multiplier(10),
  again(1),
  multiplier(3),
  again(2),
  multiplier(5),
  again(1),
  multiplier(2),
  again(3),
]);

const puzzleCoins = (amount: number): ServerSector => ({
  chance: 1 / amount,
  prize: {},
  reward: { type: 'PUZZLE_COINS', info: { amount } },
  gives: (player) => void grant(player, [item(SkuId.PUZZLE_COINS, amount)]),
});
export const windmill = oneSpinRules(typesWith('KestwillowWheel'), [5, 20, 8, 50, 10, 15, 5, 30].map(puzzleCoins));

const prizes = [12, 3, 5, 2, 8, 4, 6, 2, 10, 3, 5];
const allOfThem: ServerSector = {
  chance: 0.03,
  prize: { bets: sum(prizes) },
  reward: { type: 'COINS', info: { amount: 0 } },
  info: { isWinAll: true },
};
export const compass = oneSpinRules(typesWith('PointsNorthWheel'), [allOfThem, ...prizes.map(coins)]);

/** The machine plays the mission whose number it gets as the mode, from 1 on. */
const errands = [3, 5, 4, 8, 2, 6].map((amount, i): ServerSector => ({
  chance: 1,
  prize: { mode: i + 1 },
  reward: { type: 'MISSION', info: { amount } },
}));
export const missionSelector = oneSpinRules(
  ['TamberluneMissionSelectorWheel', 'TamberluneMissionSelectorWheelWithoutSkipX'].flatMap(typesWith),
  errands,
);
export const roseWindow = oneSpinRules(typesWith('TamberluneFinalWheel'), [100, 10, 20, 8, 50, 10, 25, 8, 40, 15].map(coins));

const freeSpins = (amounts: readonly number[], mode = 0) =>
  amounts.map((amount): ServerSector => ({
    chance: 1 / amount,
    prize: { freeSpins: amount, mode },
    reward: { type: 'FREE_SPINS', info: { amount } },
  }));
export const ponyWheel = oneSpinRules(typesWith('PoniesFreeSpinsWheel'), freeSpins([8, 5, 15, 6, 10, 5, 20, 7, 12, 6]));
export const countdownWheel = oneSpinRules(typesWith('CountdownFreeSpinsWheel'), freeSpins([10, 6, 8, 15, 5, 12, 7, 25, 6, 9, 5, 20]));
export const superCountdownWheel = oneSpinRules(
  typesWith('CountdownSuperFreeSpinsWheel'),
  freeSpins([5, 3, 4, 8, 3, 6, 4, 10, 3, 5, 3, 7], 1),
);
export const sundialWheel = oneSpinRules(typesWith('SundialFreeSpinsWheel'), freeSpins([25, 8, 12, 6, 15, 8, 10, 6]));
export const superSundialWheel = oneSpinRules(typesWith('PemberloxSuperFreeSpin'), freeSpins([10, 3, 5, 3, 7, 4, 5, 3], 1));

/** Which of the films stands on each sector, and what each is worth. */
const [program, films] = [
  [0, 1, 2, 0, 3, 1, 0, 2],
  [4, 8, 12, 25],
];
export const episodes = oneSpinRules(
  typesWith('SilverScreenEpisodes'),
  program.map((film) => ({
    chance: 1,
    prize: { bets: films[film]! },
    reward: (bet) => ({ type: 'COINS', value: films[film]! * bet }),
    info: { featureId: film },
  })),
);

/** In bets. 0 is the major prize, and with it the wheel stops turning by itself: after so many other turns at the latest. */
const [round, majorBets, mostTurns] = [[0, 1, 2, 1, 3, 0, 1, 5, 1, 2], 10, 5];
const isMajor = (sector: number | undefined) => sector !== undefined && round[sector] === 0;
const wonBy = ({ turned }: TurnedWheel) => sum(turned.map((sector) => round[sector] || majorBets));
export const major = playsBonusGame<TurnedWheel>({
  types: typesWith('CanalCarnivalMajor'),
  begin: () => ({ turned: [] }),
  choices: () => [0],
  play({ turned }, _, random) {
    const possible = [...round.keys()].filter((sector) => turned.length < mostTurns || isMajor(sector));
    turned.push(random.pick(possible)!);
  },
  prize: (game) => (isMajor(game.turned.at(-1)) ? { bets: wonBy(game) } : undefined),
  tell: (game, bet) => ({
    combinations: round.map((bets, combinationId) => ({ combinationId, rewards: [{ type: 'COINS', value: (bets || majorBets) * bet }] })),
    selectedItems: game.turned.map((itemId) => ({ itemId })),
    info: { roundId: game.turned.length, totalWin: wonBy(game) * bet },
  }),
});

const [crowns, dice, goHome, mostDoublings] = [0, 1, 2, 5];
/** Crowns and dice take turns on the wheel, so each falls every other time. */
export const gamble = playsBonusGame<{ doublings: number; sector: number; end: '' | 'lost' | 'taken' }>({
  types: typesWith('DiceRoomGamble'),
  begin: () => ({ doublings: 0, sector: -1, end: '' }),
  choices: () => [crowns, dice, goHome],
  play(game, choice, random) {
    game.sector = choice === goHome ? -1 : random.next(16);
    if (choice === goHome) game.end = 'taken';
    else if (game.sector % 2 !== choice) game.end = 'lost';
    else if (++game.doublings === mostDoublings) game.end = 'taken';
  },
  prize: ({ end, doublings }) => (end ? { bets: end === 'taken' ? 2 ** doublings : 0 } : undefined),
  tell: ({ doublings, sector, end }, bet) => ({
    selectedItems: sector < 0 ? [] : [{ itemId: sector }],
    info: { roundId: doublings, totalWin: end === 'lost' ? 0 : bet * 2 ** doublings },
  }),
});
