import { rangeWithout, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { type BonusRules, playsBonusGame, typesIn, wildIconsOf } from '../../games.stand-in.ts';
import entries from './bonus-games.ts';
import { closedItems, dealMatch, facesOf, isMatched, type MatchGame } from './match.stand-in.ts';
import { stars } from './stars.ts';

const typesWith = typesIn(entries);

interface MatchRules {
  readonly types: readonly string[];
  /** In bets, the best first, and how often each lies on the board. */
  readonly rewards: readonly number[];
  readonly counts: readonly number[];
  /** The best one is told in coins instead of bets. */
  readonly isJackpotInCoins?: boolean;
  /** Bets that may have been gathered on top of the best one. */
  readonly honeypot?: number;
}
type Match = MatchGame & { readonly gathered: number };
const selectedItems = (game: MatchGame) =>
  facesOf(game).map(({ id: itemId, featureId, selected }) => ({ itemId, info: { feature: String(featureId), selected } }));

const match = ({ types, rewards, counts, isJackpotInCoins = false, honeypot = 0 }: MatchRules): BonusRules<Match> =>
  playsBonusGame<Match>({
    types,
    begin: (random: Random) => ({
      ...dealMatch(
        random,
        rewards.map((bets, feature) => [feature, 1 / bets] as const),
        counts,
      ),
      gathered: random.next(honeypot + 1),
    }),
    choices: closedItems,
    play: ({ opened }, choice) => void opened.push(choice),
    prize: (game) => (isMatched(game) ? { bets: rewards[game.winner]! + (game.winner === 0 ? game.gathered : 0) } : undefined),
    tell(game, bet) {
      const bets = rewards.map((reward, feature) => reward + (feature === 0 ? game.gathered : 0));
      const isOver = isMatched(game);
      return {
        // Sorted, so that nobody learns where they lie.
        items: counts
          .flatMap((count, feature) => Array<number>(count).fill(feature))
          .map((feature, itemId) => ({ itemId, info: { feature: String(feature) } })),
        selectedItems: selectedItems(game),
        combinations: bets.map((value, featureId) => ({
          combinationId: featureId,
          complete: isOver && featureId === game.winner,
          info: { featureId },
          rewards: [{ type: 'COINS_MULTIPLIER', value: isJackpotInCoins && featureId === 0 ? value * bet : value }],
        })),
        info: { seed: bet, honeypotReward: game.gathered, totalWin: isOver ? bets[game.winner]! * bet : 0 },
      };
    },
  });

const suitcases = { rewards: [50, 15, 8, 5], counts: [3, 3, 3, 3], honeypot: 10 };
const luggageTypes = typesWith('ViaductLuggage');
const [inMachine, asReward] = [luggageTypes.filter((type) => !type.endsWith('_mfe')), luggageTypes.filter((type) => type.endsWith('_mfe'))];
export const luggage = match({ types: inMachine, ...suitcases, isJackpotInCoins: true });
export const luggageReward = match({ types: asReward, ...suitcases });
export const gems = match({ types: typesWith('Sorrelgate'), rewards: [40, 20, 10, 5], counts: [3, 3, 3, 3] });

const jackpots = [200, 50, 20, 8];
export const sixteenJackpots = match({
  types: ['Tavernell', 'Vostrikan', 'TempleMasks', 'Fennelgrove'].flatMap(typesWith),
  rewards: jackpots,
  counts: [4, 4, 4, 4],
});
/** The same jackpots as on the plates of its machine. */
export const lobsters = match({ types: typesWith('LobsterJettyPots'), rewards: [1000, 250, 50, 10], counts: [4, 4, 4, 4] });
export const nineteenJackpots = match({ types: ['Morrowick', 'HummingHive'].flatMap(typesWith), rewards: jackpots, counts: [4, 5, 5, 5] });

type Find = readonly [kind: 'COINS' | 'SILVER' | 'GOLD', bets: number];
const chests: readonly Find[] = [
  ...[1, 1, 1, 1, 2, 2, 2, 3, 3, 4, 5, 8].map((bets): Find => ['COINS', bets]),
  ['SILVER', 0],
  ['GOLD', 5],
  ['GOLD', 10],
];
const sumOf = (finds: readonly Find[]) => finds.reduce((sum, [kind, bets]) => (kind === 'SILVER' ? sum * 2 : sum + bets), 0);
interface Quay {
  readonly chests: readonly Find[];
  readonly opened: number[];
}
const foundBy = ({ chests: all, opened }: Quay) => opened.map((id) => all[id]!);
const isCaptainThere = (quay: Quay) => foundBy(quay).some(([kind]) => kind === 'GOLD');
const stillClosed = ({ chests: all, opened }: Quay) => rangeWithout(all.length, opened);

export const pirates = playsBonusGame<Quay>({
  types: typesWith('CannonQuayChests'),
  begin: (random) => ({ chests: random.shuffle(chests), opened: [] }),
  choices: stillClosed,
  play: ({ opened }, choice) => void opened.push(choice),
  prize: (quay) => (isCaptainThere(quay) ? { bets: sumOf(foundBy(quay)) } : undefined),
  tell(quay, bet) {
    const told = (id: number) => {
      const [kind, bets] = quay.chests[id]!;
      return { id, kind, value: bets * bet };
    };
    return {
      info: {
        finds: quay.opened.map(told),
        left: isCaptainThere(quay) ? stillClosed(quay).map(told) : [],
        totalWin: sumOf(foundBy(quay)) * bet,
      },
    };
  },
});

/** Nothing comes of an icon that is wild already. */
export const wildAct = playsBonusGame<MatchGame>({
  types: typesWith('OstrevanMilestone'),
  begin(random, owner) {
    const wild = wildIconsOf(owner);
    const possible = rangeWithout(stars.length, wild);
    return dealMatch(
      random,
      possible.map((star) => [star, 1]),
      stars.map(() => 3),
    );
  },
  choices: closedItems,
  play: ({ opened }, choice) => void opened.push(choice),
  prize: (game) => (isMatched(game) ? { wildIcon: game.winner } : undefined),
  tell: (game) => ({ selectedItems: selectedItems(game) }),
});

const wildSpins = 8;
export const wildIcon = playsBonusGame<{ readonly icons: readonly number[]; readonly picked: number[] }>({
  types: typesWith('JorvestalMilestone'),
  begin: (random) => ({ icons: random.shuffle([1, 2, 3, 4, 5]), picked: [] }),
  choices: () => [0, 1, 2, 3, 4],
  play: ({ picked }, choice) => void picked.push(choice),
  prize: ({ icons, picked: [picked] }) => (picked === undefined ? undefined : { freeSpins: wildSpins, mode: icons[picked]! }),
  tell: ({ icons, picked }) => ({ info: { picked, icons: picked.length > 0 ? icons : [], freeSpins: wildSpins } }),
});

const [reels, rows] = [5, 3];
const reelOf = (cell: number) => Math.floor(cell / rows);
interface Field {
  readonly freeSpins: readonly number[];
  readonly picked: number[];
}
const isPicked = ({ picked }: Field, cell: number) => picked.some((other) => reelOf(other) === reelOf(cell));
const spinsOf = ({ freeSpins, picked }: Field) => sum(picked.map((cell) => freeSpins[cell]!));

export const gameField = playsBonusGame<Field>({
  types: typesWith('Quillmoor'),
  begin: (random) => ({ freeSpins: Array.from({ length: reels }, () => random.shuffle([1, 2, 4])).flat(), picked: [] }),
  choices: (field) => [...field.freeSpins.keys()].filter((cell) => !isPicked(field, cell)),
  play: ({ picked }, choice) => void picked.push(choice),
  prize: (field) => (field.picked.length === reels ? { freeSpins: spinsOf(field) } : undefined),
  tell: (field) => ({
    info: {
      picked: field.picked,
      cells: field.freeSpins.flatMap((freeSpins, id) => (isPicked(field, id) ? [{ id, freeSpins }] : [])),
      total: spinsOf(field),
    },
  }),
});
