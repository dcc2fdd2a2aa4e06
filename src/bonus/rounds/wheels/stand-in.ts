/*
 * Deals and settles four bonus rounds: three wheels, a ship with bottles and a helm, a vault wheel
 * and a tiger hunt. Each is handed to playsRound in the same shape: begin draws the starting
 * state, choices lists what may be chosen now, play changes that state in place, and prize stays
 * undefined until there is something to pay. The tell functions turn the state into answer fields
 * for restore and click, and scale money by the bet there, while prizes are counted in bets or
 * free spins.
 */
import { range, rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import entries from './bonus-games.ts';

const typesWith = typesIn(entries);

// --- three wheels: (bronze + gold) × silver -----------------------------------------------------------------------

const podiumWheels = { BRONZE: [1, 2, 1, 3, 1, 4, 2, 5], GOLDEN: [3, 5, 4, 8, 3, 10, 5, 20], SILVER: [1, 2, 1, 3, 1, 2, 1, 5] } as const;
type Metal = keyof typeof podiumWheels;
/**
 * Keys keep the order they were written in, and podiumWin relies on it to unpack bronze, golden
 * and silver.
 */
const metals = Object.keys(podiumWheels) as Metal[];
/** So many sectors of each wheel are in play. */
const inPlay = 5;
interface Podium {
  /**
   * Sector indexes, not values; result holds one index per wheel from this list.
   */
  readonly active: Readonly<Record<Metal, readonly number[]>>;
  readonly result: Readonly<Record<Metal, number>>;
  hasTurned: boolean;
}
/**
 * With result BRONZE 7, GOLDEN 3, SILVER 5 the values are 5, 8 and 2, so the win is (5 + 8) * 2 =
 * 26 bets.
 */
const podiumWin = ({ result }: Podium) => {
  const [bronze, golden, silver] = metals.map((metal) => podiumWheels[metal][result[metal]]!) as [number, number, number];
  return (bronze + golden) * silver;
};
const ofEachWheel = <T>(value: (metal: Metal) => T) => Object.fromEntries(metals.map((metal) => [metal, value(metal)])) as Record<Metal, T>;
/**
 * Silver is a multiplier and stays unscaled; scaling it too would count the bet twice in what the
 * wheels show.
 */
const tellPodium = (podium: Podium, bet: number) => ({
  totalWin: podiumWin(podium) * bet,
  additionalValues: Object.fromEntries(
    metals.flatMap((metal) => {
      const wheel = `${metal.toLowerCase()}Wheel`;
      return [
        [wheel, podium.result[metal]],
        [`${wheel}ActiveSectors`, podium.active[metal]],
        [`${wheel}Sectors`, podiumWheels[metal].map((value) => (metal === 'SILVER' ? value : value * bet))],
      ];
    }),
  ),
});
export const podium = playsRound<Podium>({
  types: typesWith('PodiumWheels'),
  // The stops are drawn here, from the active sectors, so the outcome is fixed before the turn;
  // play merely marks it as turned.
  begin(random) {
    const active = ofEachWheel(() => random.sample(range(8), inPlay));
    return { active, result: ofEachWheel((metal) => random.pick(active[metal])!), hasTurned: false };
  },
  choices: () => [0],
  play: (game) => void (game.hasTurned = true),
  prize: (game) => (game.hasTurned ? { bets: podiumWin(game) } : undefined),
  restore: tellPodium,
  click: tellPodium,
});

// --- a ship: four boxes, then its wheel ----------------------------------------------------------------------------

/** What a bottle adds: wild reels, fields, free spins, picks. */
const [wildReels, fields, freeSpins, morePicks] = [0, 1, 2, 3];
/**
 * Shuffled at the start of a round, after which a bottle's index is its id and its choice number.
 */
const bottles: readonly (readonly [box: number, value: number])[] = [
  ...[1, 1].map((value) => [wildReels, value] as const),
  ...[1, 1, 1].map((value) => [fields, value] as const),
  ...[2, 2, 3, 3, 5].map((value) => [freeSpins, value] as const),
  ...[1, 1].map((value) => [morePicks, value] as const),
];
/**
 * What each box holds before any bottle, by box number: no wild reels, 1 field, 5 free spins, 4
 * picks.
 */
const aboard = [0, 1, 5, 4];
/**
 * Caps by box: at most 2 wild reels and 5 fields, with no limit on free spins and picks.
 */
const mostOf = [2, 5, Infinity, Infinity];
const helm = (
  [
    ['FREE_SPINS', 2],
    ['WILD_REELS', 2],
    ['GAME_FIELDS', 2],
    ['FREE_SPINS', 3],
    ['WILD_REELS', 2],
    ['GAME_FIELDS', 2],
    ['FREE_SPINS', 2],
    ['WILD_REELS', 2],
  ] as const
).map(([winType, value], position) => ({ position, value, winType }));
/**
 * The index here is the box number. Picks are left out, so no sector can multiply them.
 */
const boxNames = ['WILD_REELS', 'GAME_FIELDS', 'FREE_SPINS'] as const;
/**
 * The first number after the bottle ids, 12, which cannot clash with a bottle.
 */
const turnHelm = bottles.length;
/**
 * play adds to picked and sets stop; an absent stop means the helm has not turned. Sector 0 is a
 * real stop, so compare with undefined and don't test for truth.
 */
interface Ship {
  readonly bottles: typeof bottles;
  readonly picked: number[];
  stop?: number;
}
/**
 * Picks held at the start plus those found, less one for each bottle opened: three opened with one
 * extra pick among them leave 4 + 1 - 3 = 2.
 */
const picksAboard = (ship: Ship) => boxOf(ship, morePicks) - ship.picked.length;
/**
 * Adds up the start and the finds, multiplies if the helm stopped on this box, then applies the
 * cap. Free spins of 5 + 3 on a sector of 3 become 24, while 2 wild reels doubled stay at 2.
 */
function boxOf({ bottles: all, picked, stop }: Ship, box: number): number {
  const found = aboard[box]! + sum(picked.map((bottle) => (all[bottle]![0] === box ? all[bottle]![1] : 0)));
  const won = stop === undefined ? undefined : helm[stop];
  return Math.min(mostOf[box]!, won && boxNames.indexOf(won.winType) === box ? found * won.value : found);
}
/** Not where nothing was found, nor where there is no room for more. */
const brings = (ship: Ship) => (stop: number) => boxNames.some((_, box) => boxOf({ ...ship, stop }, box) > boxOf(ship, box));
const bottleOf = (ship: Ship) => (id: number) => ({ id, box: ship.bottles[id]![0], value: ship.bottles[id]![1] });
const closedOn = ({ picked }: Ship) => rangeWithout(bottles.length, picked);
/**
 * SECTORS stays empty until the picks run out, which is the client's sign to change to the wheel.
 * The items come last in the spread to replace the empty lists.
 */
const tellShip = (ship: Ship, items: object) => ({
  userChoices: ship.picked,
  bonusMaxLevel: picksAboard(ship),
  additionalValues: {
    ...Object.fromEntries(boxNames.map((name, box) => [name, boxOf(ship, box)])),
    SECTORS: picksAboard(ship) > 0 ? [] : helm,
    STOPS_AT: ship.stop ?? -1,
  },
  bonusItemInfo: { restoringItems: [], pickedItems: [], dimmedItems: [], ...items },
});
export const ship = playsRound<Ship>({
  types: typesWith('CaptainsWheel'),
  begin: (random) => ({ bottles: random.shuffle(bottles), picked: [] }),
  // Bottles can be chosen while picks remain; after that the helm is the single choice.
  choices: (game) => (picksAboard(game) > 0 ? closedOn(game) : [turnHelm]),
  play(game, choice, random) {
    // The filter drops sectors that would change nothing, such as wild reels when none were found.
    // It can't end up empty: there are at least 5 uncapped free spins, so their sectors always
    // bring more.
    if (choice === turnHelm) game.stop = random.pick([...helm.keys()].filter(brings(game)))!;
    else game.picked.push(choice);
  },
  prize: (game) => (game.stop === undefined ? undefined : { freeSpins: boxOf(game, freeSpins) }),
  restore: (game) => tellShip(game, { restoringItems: game.picked.map(bottleOf(game)) }),
  // A click tells just the newest bottle. When it used the last pick, the unopened ones go along
  // as dimmed; after the helm there are no bottles to tell.
  click: (game) =>
    tellShip(
      game,
      game.stop === undefined
        ? {
            pickedItems: game.picked.slice(-1).map(bottleOf(game)),
            dimmedItems: picksAboard(game) > 0 ? [] : closedOn(game).map(bottleOf(game)),
          }
        : {},
    ),
});

// --- a vault: its greatest jackpots wait for the key ----------------------------------------------------------------

const door = [
  ['grand', 200, 0.4],
  ['coins', 3, 14],
  ['coins', 8, 9],
  ['mini', 10, 6],
  ['coins', 5, 12],
  ['key', 0, 10],
  ['major', 60, 3],
  ['coins', 4, 13],
  ['coins', 12, 6],
  ['minor', 25, 3],
  ['coins', 6, 11],
  ['coins', 2, 12],
] as const;
interface Vault {
  isOpen: boolean;
  stopsAt: number;
}
/**
 * Until the key is hit, grand and major are told as inactive and weigh nothing in the draw.
 */
const isLocked = ({ isOpen }: Vault, type: string) => !isOpen && (type === 'grand' || type === 'major');
/**
 * Undefined both before the first spin and on the key, so the prize stays open and the player
 * spins again.
 */
const vaultWin = ({ stopsAt }: Vault) => (stopsAt < 0 || door[stopsAt]![0] === 'key' ? undefined : door[stopsAt]![1]);
const tellVault = (vault: Vault, bet: number) => ({
  userSelection: vault.stopsAt,
  totalWin: (vaultWin(vault) ?? 0) * bet,
  additionalValues: {
    SECTORS: door.map(([type, bets], position) => ({ position, type, value: bets * bet, isActive: !isLocked(vault, type) })),
  },
});
export const vault = playsRound<Vault>({
  types: typesWith('VaultWheel'),
  begin: () => ({ isOpen: false, stopsAt: -1 }),
  choices: () => [0],
  play(game, _, random) {
    // Drawn under the lock as it was before this spin; the key opens the door for the next one.
    // The key keeps its weight of 10 afterwards and can come again.
    game.stopsAt = random.weighted(door.map(([type, , weight], i) => [i, isLocked(game, type) ? 0 : weight] as const));
    game.isOpen ||= door[game.stopsAt]![0] === 'key';
  },
  prize: (game) => (vaultWin(game) === undefined ? undefined : { bets: vaultWin(game)! }),
  restore: tellVault,
  click: tellVault,
});

// --- tigers: a wheel, then lines ------------------------------------------------------------------------------------

const growth = [1, 2, 1, 3, 1, 2, 1, 4];
const trails = [1, 2, 1, 3, 2, 1, 3, 2];
/**
 * Two lines hide each tiger, as eight trails are shared by four.
 */
const [turns, runs, tigers, mega, litMs] = [3, 4, 4, 2, 170];
interface Jungle {
  /** By line, the tiger that hides on it. */
  readonly hidden: readonly number[];
  readonly turned: number[];
  /**
   * -1 until one is chosen, which matches no hidden tiger, so nothing counts as found before that.
   */
  tiger: number;
  readonly runs: { readonly lit: readonly number[]; readonly line: number }[];
  /** After the last run, one more step closes the trails. */
  isOver?: boolean;
}
/**
 * Product of the sectors turned: 1, 3 and 5 give 2 * 3 * 2 = 12. With none turned it is 1.
 */
const grown = ({ turned }: Jungle) => turned.reduce((amount, sector) => amount * growth[sector]!, 1);
const foundIn = ({ runs: run, hidden, tiger }: Jungle) => run.map(({ line }) => line).filter((line) => hidden[line] === tiger);
const megaOf = (jungle: Jungle) => (foundIn(jungle).length > 1 ? mega : 1);
const jungleWin = (jungle: Jungle) => grown(jungle) * (1 + sum(foundIn(jungle).map((line) => trails[line]!))) * megaOf(jungle);
/**
 * Shuffles the lines where no run has ended yet. They light in that order and the last lit is the
 * stop, so no line is hit twice.
 */
const runFrom = ({ runs: run }: Jungle, random: Random) => {
  const closed = random.shuffle(range(trails.length).filter((line) => !run.some((other) => other.line === line)));
  return { lit: closed, line: closed.at(-1)! };
};
const tellJungle = (jungle: Jungle, bet: number, run = jungle.runs.at(-1)) => ({
  bonusLevel: jungle.tiger < 0 ? 0 : 1,
  userSelection: jungle.tiger < 0 ? (jungle.turned.at(-1) ?? -1) : jungle.tiger,
  amount: jungleWin(jungle) * bet,
  multiplayer: growth[jungle.turned.at(-1) ?? 0],
  additionalValues: {
    sectors: growth,
    progress: jungle.turned.length,
    isProgressiveCompleted: jungle.turned.length === turns,
    yourTigerIndex: jungle.tiger,
    lineMultipliers: trails,
    lineIndexesForStep: run?.lit ?? [],
    lineIndexes: foundIn(jungle),
    allDimmedLinesIndexes: jungle.runs.map(({ line }) => line).filter((line) => !foundIn(jungle).includes(line)),
    durationOnSteps: litMs,
    row: run?.line ?? -1,
    column: run ? jungle.hidden[run.line] : -1,
    guessed: run !== undefined && jungle.hidden[run.line] === jungle.tiger,
    megaMultiplier: megaOf(jungle),
    runsLeft: runs - jungle.runs.length,
    isLastStep: jungle.isOver ?? false,
    foundTigers: jungle.hidden.map((tiger, line) => (jungle.runs.some((other) => other.line === line) ? tiger : -1)),
  },
});
export const jungle = playsRound<Jungle>({
  types: typesWith('TigerTrails'),
  begin: (random) => ({ hidden: random.shuffle(trails.map((_, line) => line % tigers)), turned: [], tiger: -1, runs: [] }),
  // The numbers tell the phases apart: 0 turns the wheel, 1 to 4 choose a tiger, 5 runs. play
  // takes one off to get the tiger's index.
  choices: ({ turned, tiger }) => (turned.length < turns ? [0] : tiger < 0 ? range(tigers).map((i) => i + 1) : [1 + tigers]),
  play(game, choice, random) {
    if (game.turned.length < turns) game.turned.push(random.next(growth.length));
    else if (game.tiger < 0) game.tiger = choice - 1;
    else if (game.runs.length < runs) game.runs.push(runFrom(game, random));
    else game.isOver = true;
  },
  // Four runs don't end the round; a fifth click on 5 sets isOver, and then it pays.
  prize: (game) => (game.isOver ? { bets: jungleWin(game) } : undefined),
  restore: (game, bet) => tellJungle(game, bet),
  click: (game, bet) => tellJungle(game, bet),
});
