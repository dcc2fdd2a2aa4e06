import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag, int, list, maybe, type Of } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { getCoinsAmount, Sku } from '../../../store/rewards/api.ts';
import { type BoardGameInfo, type BoardMoveResult, type BoardState, type BoardUserState, getShortInfo } from '../board-games/api.ts';
import type { BoardGame, Tokens } from '../kit/api.ts';
import { type MapBoard, MovesReceived, ProgressReceived, SnakesServer } from './server.ts';

export const log = logger('SnakesAndLadders', Category.FEATURE);
export const boardType = 'SNAKES_AND_LADDERS';

/** The challenge that runs; nothing between two of them, when whoever asks again may hear of a new one. */
export const challenge = live({ ask: (host) => getShortInfo(host, boardType) }, { freshUntil: (info) => info?.expiresAt ?? -Infinity });

/** How far the next die is, and how many the player has; nothing while there is no challenge. */
export const userState = live<BoardUserState | undefined>(
  { ask: async (host) => (await host.ask(SnakesServer.userState, { boardType })).userState },
  {
    growsWithPlayer: true,
    movedBySpins: true,
    follow(now, session) {
      session.on(ProgressReceived, ({ currentAmount: currentProgress, goalAmount: goal }) =>
        now.change((state) => state && { ...state, currentProgress, goal }),
      );
      session.on(MovesReceived, ({ movesCount: currentMovesCount, maxMovesCount }) =>
        now.change((state) => state && { ...state, currentMovesCount, maxMovesCount }),
      );
    },
  },
);

/** All boards of the challenge. */
export const boardsOf = async (host: Host): Promise<readonly MapBoard[]> => (await host.ask(SnakesServer.map, { boardType })).boards;
/** There is nothing left to roll for. */
export const isCompleted = (boards: readonly MapBoard[]): boolean =>
  boards.length > 0 && boards.every(({ state }) => state === 'COMPLETED');

/** What a board pays at its end, with what its finds have added. */
export const boardPrize = ({
  rewards,
  boardCompleteMultiplierPercent,
}: Pick<BoardState, 'rewards' | 'boardCompleteMultiplierPercent'>): number =>
  Math.round((getCoinsAmount(rewards) * Math.max(100, boardCompleteMultiplierPercent)) / 100);

export type SnakesInfo = BoardGameInfo & { readonly shieldOn: boolean };
const board = live<SnakesInfo>(
  {
    async ask(host) {
      const { game } = await host.ask(SnakesServer.game, { boardType });
      if (!game) throw new Error('There is no challenge, and so no board');
      const { timeLeft: expiresAt, ...info } = game;
      return { ...info, expiresAt };
    },
  },
  { growsWithPlayer: true },
);

const tokensOf = (state: BoardUserState | undefined): Tokens | undefined =>
  state && {
    gameId: boardType,
    gameType: boardType,
    organicTokens: {
      amount: state.currentMovesCount,
      limit: state.maxMovesCount,
      nextTokenPercentage: state.goal > 0 ? (100 * state.currentProgress) / state.goal : 0,
    },
    extraTokenAmount: 0,
    source: 'Response',
  };
const tokens = live<Tokens | undefined>(
  { ask: async (host) => tokensOf(await host.ask(userState)) },
  { follow: (now, session) => void session.on(session.get(userState).changed, (state) => now.set(tokensOf(state))) },
);

async function roll(session: Host): Promise<BoardMoveResult> {
  const [table, purse] = [session.get(board), session.get(userState)];
  try {
    const result = await session.ask(SnakesServer.roll, { boardType });
    if (purse.isKnown && purse.value) purse.set({ ...purse.value, currentMovesCount: result.movesLeft });
    await table.refresh();
    return result;
  } catch (error) {
    await Promise.allSettled([table.refresh(), purse.refresh()]); // it may have been played, and only the answer is lost
    throw error;
  }
}
/** One after the other: each begins where the last one has led. */
const rolls = perSession((session) => inTurn(session, roll));

export const snakes: BoardGame<SnakesInfo, BoardMoveResult> = {
  id: boardType,
  tokens,
  board,
  refreshTokens: { ask: async (host) => (await host.get(userState).refresh()) !== undefined },
  rewardsOf: ({ rewards }) => rewards.map(({ sku }) => sku),
  play: { ask: (host) => host.get(rolls)() as Promise<BoardMoveResult> },
};

const Carpet = {
  jumps: list({ from: int, to: int }),
  prizes: list({ cell: int, rewards: list(Sku) }),
};
/** What is woven into a board's carpet, and the picture that the operators may have for it. The server tells only where a move has led. */
export async function carpetOf(host: Host, { boardState }: BoardGameInfo) {
  const asset = await optionalAsset(host, boardState.assetId);
  const [picture = ''] = asset?.namesOf('IMAGE') ?? [];
  const woven: Of<typeof Carpet> = asset?.object('board', Carpet) ?? { jumps: [], prizes: [] };
  return { ...woven, picture: asset?.media(picture) };
}
export type Carpet = Awaited<ReturnType<typeof carpetOf>>;

const Settings = { skipsActivityPopups: maybe(flag) };
/** Dice that have come, and the end of a challenge, are told by popups unless the operators say otherwise. */
export const skipsActivityPopups = async (host: Host): Promise<boolean> =>
  (await host.ask(gameSettings('SNAKES_AND_LADDERS', Settings)))?.skipsActivityPopups ?? false;
