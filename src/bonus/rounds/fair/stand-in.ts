import { range, sum } from '../../../runtime/numbers.ts';
import { typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import entries from './bonus-games.ts';
import { passing, winners } from './express.ts';
import { stalls, things } from './fete.ts';

const typesWith = typesIn(entries);

// --- trains with multipliers --------------------------------------------------------------------------------------

const wagons = [[1, 8], [2, 6], [3, 4], [5, 2], [8, 1], [10, 0.5]] as const; // prettier-ignore
interface Station {
  readonly loops: readonly (readonly number[])[];
  readonly won: readonly number[];
  readonly onTheWay: number;
  isStopped: boolean;
}
const trainWin = ({ won, isStopped }: Station) => (isStopped ? sum(won) : 0);
const tellStation = (station: Station, bet: number) => ({
  totalWin: trainWin(station) * bet,
  additionalValues: {
    LOOPS: station.loops,
    STAKE: bet,
    WON: station.isStopped ? station.won : [],
    ON_THE_WAY: station.isStopped ? station.onTheWay : 0,
  },
});
export const station = playsRound<Station>({
  types: typesWith('MultiplierExpress'),
  begin(random) {
    const train = (count: number) => Array.from({ length: count }, () => random.weighted(wagons));
    return { loops: [train(passing), train(passing)], won: train(winners), onTheWay: random.weighted(wagons), isStopped: false };
  },
  choices: () => [0],
  play: (game) => void (game.isStopped = true),
  prize: (game) => (game.isStopped ? { bets: trainWin(game) } : undefined),
  restore: tellStation,
  click: tellStation,
});

// --- a high striker ------------------------------------------------------------------------------------------------

/** In bets, from the highest, and how often the puck comes as far. */
const bells = [[150, 0.3], [40, 2], [15, 10], [5, 60]] as const; // prettier-ignore
const blows = 3;
interface Tower {
  readonly reached: number[];
}
const best = ({ reached }: Tower) => (reached.length ? Math.min(...reached) : -1);
const tellTower = (tower: Tower, bet: number) => ({
  totalWin: tower.reached.length === blows ? bells[best(tower)]![0] * bet : 0,
  additionalValues: {
    JACKPOTS: bells.map(([bets]) => bets * bet),
    BLOWS_LEFT: blows - tower.reached.length,
    BEST: best(tower),
    REACHED: tower.reached.at(-1) ?? -1,
  },
});
export const tower = playsRound<Tower>({
  types: typesWith('HighStriker'),
  begin: () => ({ reached: [] }),
  choices: () => [0],
  play: ({ reached }, _, random) => void reached.push(random.weighted(bells.map(([, weight], i) => [i, weight] as const))),
  prize: (game) => (game.reached.length === blows ? { bets: bells[best(game)]![0] } : undefined),
  restore: tellTower,
  click: tellTower,
});

// --- a fete -------------------------------------------------------------------------------------------------------

/** What lies in each stall, in bets: where there is more to win, most things hold less. */
const prizes = [[3, 4, 5], [2, 4, 7], [1, 3, 10], [0, 2, 15]]; // prettier-ignore
const tickets = 3;
interface Fete {
  readonly laid: readonly (readonly number[])[];
  /** Without a thing the player is still in the stall. */
  readonly visits: { readonly stall: number; thing?: number }[];
}
const inside = ({ visits }: Fete) => visits.find(({ thing }) => thing === undefined);
const wonAt = ({ laid, visits }: Fete) => visits.flatMap(({ stall, thing }) => (thing === undefined ? [] : laid[stall]![thing]!));
const tellFete = (fete: Fete, bet: number) => {
  const { laid, visits } = fete;
  const inCoins = (bets: readonly number[]) => bets.map((each) => each * bet);
  const choices = visits.flatMap(({ stall, thing }) => (thing === undefined ? stall : [stall, thing]));
  const won = inCoins(wonAt(fete));
  return {
    userSelection: choices.at(-1) ?? -1,
    userChoices: choices,
    icons: visits.length && !inside(fete) ? inCoins(laid[visits.at(-1)!.stall]!) : [],
    values: inCoins(laid.map((bets) => Math.max(...bets))),
    amount: sum(won),
    levelAmount: inside(fete) ? 0 : (won.at(-1) ?? 0),
    bonusMaxLevel: tickets - visits.length,
    additionalIcons: won,
  };
};
export const fete = playsRound<Fete>({
  types: typesWith('SummerFete'),
  begin: (random) => ({ laid: prizes.map((bets) => random.shuffle(bets)), visits: [] }),
  choices: (game) =>
    inside(game)
      ? range(things).map((thing) => stalls + thing)
      : range(stalls).filter((stall) => !game.visits.some((visit) => visit.stall === stall)),
  play(game, choice) {
    const visit = inside(game);
    if (visit) visit.thing = choice - stalls;
    else game.visits.push({ stall: choice });
  },
  prize: (game) => (wonAt(game).length === tickets ? { bets: sum(wonAt(game)) } : undefined),
  restore: tellFete,
  click: tellFete,
});
