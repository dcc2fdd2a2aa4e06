import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor, spinWorth, usualBet } from '../../../stand-in/economy.ts';
import { hears, LevelledUp, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { RollerWinsChanged, RollerWinsServer } from './server.ts';
import { tilesCount } from './theme.ts';

/** In bets, what lies on each tile. Sevens are thrown most often, and a double six is worth the most. */
const prizes = [2, 20, 14, 10, 8, 6, 5, 6, 8, 12, 18, 40];
const maxRewardTileId = tilesCount - 1;
/** For an odd sum, an even one, and two equal dice. */
const [leftMultiplier, centralMultiplier, rightMultiplier] = [2, 4, 10];
const price = 1.99;
/** On average a throw pays 45 bets, and is worth its price where bets are still small, too. */
const betFor = (player: Player) => Math.max(usualBet(player), Math.ceil(coinsFor(player, price) / 45_000) * 1000);
const spinsForTile = 3;
const [lastsMs, restMs] = [hours(24), hours(6)];
const chance = new Random();

const thrown = (first: number, second: number) => {
  const multiplier = first === second ? rightMultiplier : (first + second) % 2 === 0 ? centralMultiplier : leftMultiplier;
  const playGameInfo = { firstDiceResult: first, secondDiceResult: second, leftMultiplier, centralMultiplier, rightMultiplier, multiplier };
  return { playGameInfo, diceResultsAmount: first + second, wonTileId: (first + second - 1) % tilesCount };
};
type Thrown = ReturnType<typeof thrown>;

interface Board {
  readonly count: number;
  readonly startsAt: number;
  /** It grows with the player until the throw is paid for. */
  bet: number;
  /** Tiles that are laid out, and a part of the next one. */
  filled: number;
  isPurchased: boolean;
  thrown?: Thrown;
  /** Since when it is paid. */
  paidAt?: number;
}
const boardsOf = keeps('rollerWins', () => ({
  board: undefined as Board | undefined,
  last: { id: '', rewards: [] as Item[] },
  /** Throws that are paid for beyond the one on the board, such as in a second window. */
  owed: 0,
}));

const idOf = (player: Player, { count }: Board) => `${player.id}-${count}`;
const endOf = ({ startsAt, paidAt }: Pick<Board, 'startsAt' | 'paidAt'>) => paidAt ?? startsAt + lastsMs;
/** A throw that is paid for waits for the player, however long they take. */
const isOpen = (board: Pick<Board, 'startsAt' | 'paidAt' | 'isPurchased'>) =>
  board.paidAt === undefined && (board.isPurchased || clock.now() < endOf(board));

/** The board that the player has now; nothing while the flamingo rests. */
export function boardOf(player: Player): Board | undefined {
  const kept = boardsOf(player);
  const last = kept.board;
  if (last && isOpen(last)) return last;
  const isPurchased = kept.owed > 0;
  if (!isPurchased && (!isOn(player, 'RollerWins') || (last && clock.now() < endOf(last) + restMs))) return undefined;
  if (isPurchased) kept.owed--;
  const filled = isPurchased ? tilesCount : 0;
  kept.board = { count: (last?.count ?? 0) + 1, startsAt: clock.now(), bet: betFor(player), filled, isPurchased };
  return kept.board;
}

const additionalRewards = (id: number): Item[] => (id === maxRewardTileId ? [item(SkuId.GEMS, 50)] : []);
const tilesOf = ({ bet, filled }: Board, multiplier = 1) =>
  range(Math.floor(filled)).map((id) => ({ id, amount: prizes[id]! * bet * multiplier, additionalRewards: additionalRewards(id) }));

const rewardsOf = ({ bet }: Board, { wonTileId, playGameInfo }: Thrown): Item[] => [
  item(SkuId.COINS, prizes[wonTileId]! * bet * playGameInfo.multiplier),
  ...additionalRewards(wonTileId),
];
const resultOf = (board: Board, dice: Thrown) => ({
  ...dice,
  tiles: tilesOf(board, dice.playGameInfo.multiplier),
  rewards: rewardsOf(board, dice),
});

function challengeOf(player: Player, board: Board) {
  const { filled, bet, isPurchased } = board;
  return {
    id: idOf(player, board),
    endsAt: endOf(board) - clock.now(),
    tiles: tilesOf(board),
    tilesCount,
    nextTileProgress: filled % 1,
    maxRewardTileId,
    maxWin: { maxMultiplier: rightMultiplier, maxWinAmount: Math.max(...prizes) * bet * rightMultiplier },
    isFilled: filled >= tilesCount,
    isPurchased,
    result: board.thrown && resultOf(board, board.thrown),
  };
}
const tellOf = (player: Player, board: Board) => tell(player, RollerWinsChanged, challengeOf(player, board), { confirm: false });

hears(Spun, (player, { kind, bet }) => {
  const last = boardsOf.peek(player).board;
  const isFull = last && last.filled >= tilesCount && isOpen(last);
  const board = kind === 'spin' && !isFull ? boardOf(player) : undefined;
  if (!board || board.filled >= tilesCount) return;
  board.filled = Math.min(tilesCount, board.filled + spinWorth(player, bet) / spinsForTile);
  tellOf(player, board);
});

hears(LevelledUp, (player) => {
  const { board } = boardsOf(player);
  if (!board || board.isPurchased || !isOpen(board)) return;
  board.bet = betFor(player);
  tellOf(player, board);
});

grants(SkuId.ROLLER_WINS_GAME, (player) => {
  const kept = boardsOf(player);
  // Its time may have run out while the store was asking for the money.
  const isForBoard = kept.board && kept.board.paidAt === undefined && !kept.board.isPurchased;
  if (isForBoard) Object.assign(kept.board!, { isPurchased: true, filled: tilesCount });
  else kept.owed++;
  tellOf(player, boardOf(player)!);
});
sells('ROLLER_WINS_GAME', (player) => {
  const board = boardOf(player);
  const isForSale = board && board.filled >= tilesCount && !board.isPurchased;
  return isForSale ? [{ cost: price, items: [item(SkuId.ROLLER_WINS_GAME, 1)] }] : [];
});

function asked(player: Player, challengeId: string): Board {
  const board = boardOf(player);
  return board && idOf(player, board) === challengeId ? board : refuse(409, `The challenge ${challengeId} is not played now.`);
}

export const rollerWinsStandIn = standIn(RollerWinsServer, {
  getChallenge(player) {
    const board = boardOf(player);
    return { challenge: board && challengeOf(player, board) };
  },
  play(player, { challengeId }) {
    const board = asked(player, challengeId);
    if (!board.isPurchased) refuse(402, 'The throw is not bought.');
    board.thrown ??= thrown(1 + chance.next(6), 1 + chance.next(6));
    return resultOf(board, board.thrown);
  },
  collect(player, { challengeId }) {
    const kept = boardsOf(player);
    if (kept.last.id !== challengeId) {
      const board = asked(player, challengeId);
      if (!board.thrown) refuse(409, 'The dice are not thrown.');
      kept.last = { id: challengeId, rewards: grant(player, rewardsOf(board, board.thrown)) };
      board.paidAt = clock.now();
    }
    return { rewards: kept.last.rewards };
  },
});

operators({
  on: ['RollerWinsExtendedClientLogs'],
  assets: { roller_wins: [] },
});
