import type { Host } from '../../../runtime/host.ts';
import { perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { inTurn } from '../../../runtime/turns.ts';
import {
  type BoardDice,
  type BoardGameFullInfo,
  BoardGameServer,
  type BoardPlayResult,
  boardTokensUpdated,
  type BoardTokensUpdate,
  getShortInfo,
  getUserProgress,
} from '../board-games/api.ts';
import type { BoardGame, Tokens } from '../kit/api.ts';

export const log = logger('SnakesV2', Category.FEATURE);
export const boardType = 'SNAKES_AND_LADDERS';

/** The challenge that runs; nothing between two of them, when whoever asks again may hear of a new one. */
export const challenge = live({ ask: (host) => getShortInfo(host, boardType) }, { freshUntil: (info) => info?.expiresAt ?? -Infinity });

type DiceNow = Pick<BoardTokensUpdate, 'regularTokens' | 'expiringTokens'>;
const withDice = (known: BoardDice | undefined, { regularTokens, expiringTokens }: DiceNow): BoardDice => ({
  maxTokens: 0,
  ...known,
  regularTokens,
  expiringTokens,
  totalTokens: regularTokens + expiringTokens,
});

/** The player's dice; nothing while they aren't known. */
export const dice = live<BoardDice | undefined>(
  { ask: (host) => getUserProgress(host, boardType) },
  {
    growsWithPlayer: true,
    movedBySpins: true,
    movedByPurchases: true,
    merge: (older, newer) => newer ?? older, // a request that fails has no news
    follow(now, session) {
      session.on(boardTokensUpdated, (update) => {
        const { tokens, maxTokens } = update;
        now.set({ ...withDice(now.isKnown ? now.value : undefined, update), totalTokens: tokens, maxTokens });
      });
      session.on(session.get(challenge).changed, (info) => {
        if (!info) now.replace(undefined);
      });
    },
  },
);
export const diceLeft = (now: BoardDice | undefined): number => Math.max(0, now?.totalTokens ?? 0);

const board = live<BoardGameFullInfo>({ ask: (host) => host.ask(BoardGameServer.state, { boardType }) }, { growsWithPlayer: true });

const tokensOf = (now: BoardDice | undefined): Tokens | undefined =>
  now && {
    gameId: boardType,
    gameType: boardType,
    // Dice of the challenge are earned by spinning, the others are bought.
    organicTokens: {
      amount: now.expiringTokens,
      limit: now.maxTokens,
      nextTokenPercentage: now.amount ? (100 * (now.total ?? 0)) / now.amount : 0,
    },
    extraTokenAmount: now.regularTokens,
    source: 'Response',
  };
const tokens = live<Tokens | undefined>(
  { ask: async (host) => tokensOf(await host.ask(dice)) },
  { follow: (now, session) => void session.on(session.get(dice).changed, (next) => now.set(tokensOf(next))) },
);

async function roll(session: Host): Promise<BoardPlayResult> {
  const [table, purse] = [session.get(board), session.get(dice)];
  try {
    const result = await session.ask(BoardGameServer.play, { boardType });
    purse.set(withDice(purse.isKnown ? purse.value : undefined, result));
    await table.refresh();
    return result;
  } catch (error) {
    // It may have been played, and only the answer is lost. Or the challenge is over.
    await Promise.allSettled([table.refresh(), purse.refresh(), session.get(challenge).refresh()]);
    throw error;
  }
}
/** One after the other: each begins where the last one has led. */
const rolls = perSession((session) => inTurn(session, roll));

/** Played on the server of the dice boards, and shown like all games that take tokens. */
export const snakes: BoardGame<BoardGameFullInfo, BoardPlayResult> = {
  id: boardType,
  tokens,
  board,
  refreshTokens: { ask: async (host) => (await host.get(dice).refresh()) !== undefined },
  rewardsOf: ({ rewards }) => rewards.map(({ sku }) => sku),
  play: { ask: (host) => host.get(rolls)() as Promise<BoardPlayResult> },
};

/** After a purchase, or whatever else the client hasn't done by itself. */
export const refreshState = (host: Host): Promise<unknown> =>
  Promise.allSettled([host.get(dice).refresh(), host.get(board).isKnown && host.get(board).refresh()]);
