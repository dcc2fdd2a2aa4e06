import { range, rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { playsBonusGame, typesIn } from '../../games.stand-in.ts';
import entries from './bonus-games.ts';

const typesWith = typesIn(entries);

// --- the pyramid: the higher, the more it pays, and the likelier a scorpion -----------------------------------------

type Stone = readonly [winType: 'COINS' | 'WIN_ALL' | 'LOSE', multiplier: number];
const [sun, scorpion]: [Stone, Stone] = [
  ['WIN_ALL', 0],
  ['LOSE', 0],
];
const coins = (...multipliers: number[]) => multipliers.map((multiplier): Stone => ['COINS', multiplier]);
const rows: readonly (readonly Stone[])[] = [
  [...coins(1, 1, 1, 2, 2), sun],
  [...coins(1, 2, 2), sun, scorpion],
  [...coins(3, 4), sun, scorpion],
  [...coins(5, 8), scorpion],
  [...coins(20), scorpion],
];
interface Climb {
  readonly rows: readonly (readonly Stone[])[];
  /** By row, the place in it. */
  readonly picked: number[];
}
const firstOf = (row: number) => sum(rows.slice(0, row).map(({ length }) => length));
const wonIn = ({ rows: all, picked }: Climb, row: number) => {
  const [winType, multiplier] = all[row]![picked[row]!]!;
  return winType === 'WIN_ALL' ? sum(all[row]!.map(([, each]) => each)) : multiplier;
};
const climbed = (climb: Climb) => sum(climb.picked.map((_, row) => wonIn(climb, row)));
const lastStone = ({ rows: all, picked }: Climb) => all[picked.length - 1]?.[picked.at(-1)!];
const isDown = (climb: Climb) => climb.picked.length === rows.length || lastStone(climb)?.[0] === 'LOSE';

export const pyramid = playsBonusGame<Climb>({
  types: typesWith('SlowSandsPyramid'),
  begin: (random) => ({ rows: rows.map((row) => random.shuffle(row)), picked: [] }),
  choices: ({ picked }) => (rows[picked.length] ?? []).map((_, i) => firstOf(picked.length) + i),
  play: ({ picked }, choice) => void picked.push(choice - firstOf(picked.length)),
  prize: (climb) => (isDown(climb) ? { bets: climbed(climb) } : undefined),
  tell(climb, bet) {
    const { picked, rows: all } = climb;
    const last = lastStone(climb);
    const told = (row: number) =>
      all[row]!.map(([winType, multiplier], i) => {
        const id = firstOf(row) + i;
        if (row >= picked.length) return { id, itemState: 'CLOSED', winType: 'COINS' };
        const selected = picked[row] === i;
        const isWon = winType !== 'LOSE' && (selected || all[row]![picked[row]!]![0] === 'WIN_ALL');
        return { id, winType, multiplier, selected, itemState: isWon ? 'WIN' : winType === 'LOSE' ? 'CLOSED' : 'DIM' };
      });
    return {
      info: {
        averageBet: bet,
        totalAmount: climbed(climb),
        currentRow: picked.length,
        itemsByRow: all.map((_, row) => told(row)),
        userSelection: last ? firstOf(picked.length - 1) + picked.at(-1)! : -1,
        winAllInRow: last?.[0] === 'WIN_ALL',
        isLastRow: picked.length === rows.length,
        lastWinType: last?.[0] ?? 'COINS',
        lastItemsInRow: last ? told(picked.length - 1) : [],
      },
    };
  },
});

// --- the stairs: three coins, and as many lanterns -----------------------------------------------------------------

const prizes = [0, 1, 1, 2, 2, 3, 4, 6, 9, 14, 22];
const top = prizes.length - 1;
/** How many suns fall: as often as with honest coins. */
const tosses = [[0, 1], [1, 3], [2, 3], [3, 1]] as const; // prettier-ignore
interface Stairs {
  stair: number;
  lives: number;
  tosses: number;
  suns: number;
}
const isOver = ({ stair, lives }: Stairs) => stair === top || lives === 0;

export const stairs = playsBonusGame<Stairs>({
  types: typesWith('LanternStairs'),
  begin: () => ({ stair: 0, lives: 3, tosses: 0, suns: -1 }),
  choices: () => [0],
  play(game, _, random) {
    game.tosses++;
    game.suns = random.weighted(tosses);
    if (game.suns === 0) game.lives--;
    else game.stair = Math.min(top, game.stair + game.suns);
    // One sun is a step, but the wind blows out a lantern now and then.
    if (game.suns === 1 && random.chance(0.5)) game.lives--;
  },
  prize: (game) => (isOver(game) ? { bets: prizes[game.stair]! } : undefined),
  tell({ stair, lives, tosses: roundId, suns }, bet) {
    const items = tosses.map(([itemId]) => ({ itemId, info: { selected: itemId === suns } }));
    return {
      items,
      selectedItems: items.filter(({ info }) => info.selected),
      combinations: prizes.map((value, combinationId) => ({
        combinationId,
        complete: combinationId === stair,
        rewards: [{ type: 'COINS_MULTIPLIER', value }],
      })),
      info: { roundId, picksLeft: lives, gameRound: stair, seed: bet },
    };
  },
});

// --- fireflies: eleven of them fill at least one of five lanterns ---------------------------------------------------

const multipliers = [2, 3, 5, 8, 15];
const [full, flies] = [3, 11];
interface Lanterns {
  readonly caught: number[];
}
const progressOf = ({ caught }: Lanterns) => multipliers.map((_, set) => caught.filter((other) => other === set).length);
const lit = (lanterns: Lanterns) => sum(progressOf(lanterns).map((count, set) => (count >= full ? multipliers[set]! : 0)));

export const fireflies = playsBonusGame<Lanterns>({
  types: typesWith('FireflyLanterns'),
  begin: () => ({ caught: [] }),
  choices: () => [0],
  play: ({ caught }, _, random) =>
    void caught.push(random.weighted(multipliers.map((multiplier, set) => [set, 1 / Math.sqrt(multiplier)] as const))),
  prize: (lanterns) => (lanterns.caught.length === flies ? { bets: lit(lanterns) } : undefined),
  tell(lanterns, bet) {
    const setId = lanterns.caught.at(-1);
    const progress = progressOf(lanterns);
    return {
      info: {
        averageBet: bet,
        activeMultipliers: multipliers,
        progress,
        totalMultiplier: lit(lanterns),
        picksLeft: flies - lanterns.caught.length,
        ...(setId !== undefined && { wonItem: { setId, multiplier: multipliers[setId], setProgress: progress[setId] } }),
      },
    };
  },
});

// --- nuts: what is in one depends on its colour --------------------------------------------------------------------

const [places, blows] = [9, 6];
/** By kind, in bets. A blue one is empty more often than not. */
const kernels: readonly (readonly number[])[] = [[0, 0, 1], [1], [1, 2], [2, 3], [4, 6], [8], [10], [15], [25]];
const dealNut = (random: Random) => random.weighted([[0, 40], [1, 12], [2, 12], [3, 14], [4, 8], [5, 3], [6, 2], [7, 1.5], [8, 1]]); // prettier-ignore
interface Tree {
  readonly nuts: number[];
  blows: number;
  bets: number;
  broken?: { readonly id: number; readonly kind: number; readonly bets: number };
}
export const nuts = playsBonusGame<Tree>({
  types: typesWith('TinselNuts'),
  begin: (random) => ({ nuts: range(places).map(() => dealNut(random)), blows: 0, bets: 0 }),
  choices: () => range(places),
  play(tree, id, random) {
    const kind = tree.nuts[id]!;
    const bets = random.pick(kernels[kind]!)!;
    tree.broken = { id, kind, bets };
    tree.bets += bets;
    tree.blows++;
    tree.nuts[id] = dealNut(random);
  },
  prize: ({ blows: done, bets }) => (done === blows ? { bets } : undefined),
  tell: ({ nuts: hanging, blows: done, bets, broken }, bet) => ({
    roundId: done - 1,
    items: hanging.map((kind, itemId) => ({ itemId, info: { feature: String(kind), selected: false } })),
    selectedItems: broken ? [{ itemId: broken.id, info: { feature: String(broken.kind), selected: true } }] : [],
    info: { roundId: done, picksLeft: blows - done, totalWin: bets * bet },
  }),
});

// --- nests: until the first chick ----------------------------------------------------------------------------------

type Egg = readonly [type: 'EGG' | 'GOLDEN' | 'CHICK', bets: number];
const eggs: readonly Egg[] = [
  ...[1, 1, 1, 2, 2, 3, 3, 4].map((bets): Egg => ['EGG', bets]),
  ['GOLDEN', 20],
  ['CHICK', 0],
  ['CHICK', 0],
  ['CHICK', 0],
];
interface Nests {
  readonly eggs: readonly Egg[];
  readonly picked: number[];
}
const hasHatched = ({ eggs: all, picked }: Nests) => picked.some((id) => all[id]![0] === 'CHICK');
const gathered = ({ eggs: all, picked }: Nests) => sum(picked.map((id) => all[id]![1]));

export const nests = playsBonusGame<Nests>({
  types: typesWith('CountingEggs'),
  begin(random) {
    const all = random.shuffle(eggs);
    return { eggs: all, picked: [] };
  },
  choices: ({ picked }) => rangeWithout(eggs.length, picked),
  play: ({ picked }, choice) => void picked.push(choice),
  /** The first egg pays at least something, so nobody goes home with nothing. */
  prize: (game) => (hasHatched(game) ? { bets: Math.max(1, gathered(game)) } : undefined),
  tell(game, bet) {
    const told = (id: number) => ({ id, type: game.eggs[id]![0], amount: game.eggs[id]![1] * bet });
    const last = game.picked.at(-1);
    const isDone = hasHatched(game);
    const total = isDone ? Math.max(1, gathered(game)) : gathered(game);
    return {
      info: {
        averageBet: bet,
        totalAmount: total * bet,
        currentAmount: last === undefined ? 0 : isDone && gathered(game) === 0 ? bet : told(last).amount,
        pickedItems: game.picked.map(told),
        ...(last !== undefined && { pickedItem: told(last) }),
        itemTypeWin: last === undefined ? 'EGG' : told(last).type,
        gameOver: isDone,
        notSelectedItems: isDone ? rangeWithout(eggs.length, game.picked).map(told) : [],
      },
    };
  },
});
