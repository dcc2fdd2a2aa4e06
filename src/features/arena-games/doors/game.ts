import { getBoardInfo, pick, pickGame, type PickGame, type PickGameBoard, type PickResult } from '../../../minigames/pick-games/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag, type Of } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { inTurn } from '../../../runtime/turns.ts';
import type { BoardGame, Tokens } from '../kit/api.ts';
import { withCabin } from './model.ts';

export const log = logger('DoorsGame', Category.FEATURE);

export const type = 'DOORS_GAME';
/** Tickets, and when the train leaves; nothing while there is none. */
export const train = pickGame({ type });

/** What the other token games call organic tokens are free picks here. */
const tokensOf = (game: PickGame | undefined): Tokens | undefined =>
  game && {
    gameId: game.guid,
    gameType: game.type,
    organicTokens: { amount: game.freePicksAmount, limit: game.maxFreePicksAmount, nextTokenPercentage: game.currentProgress },
    extraTokenAmount: game.extraPicksAmount,
    source: 'Response',
  };
const tokens = live<Tokens | undefined>(
  { ask: async (host) => tokensOf(await host.ask(train)) },
  { follow: (now, session) => void session.on(session.get(train).changed, (game) => now.set(tokensOf(game))) },
);

const board = live<PickGameBoard>(
  {
    async ask(host) {
      const game = await host.ask(train);
      const info = game && (await getBoardInfo(host, game.pickGameId, type));
      if (info) return info;
      log.error('Doors Game: Config loaded error');
      throw new Error(game ? `The board of the doors game ${game.pickGameId} has not come` : 'There is no doors game');
    },
  },
  {
    growsWithPlayer: true,
    merge: withCabin,
    /** A new run has a train of its own. */
    follow(now, session) {
      const game = session.get(train);
      let run = game.isKnown ? game.value?.guid : undefined;
      session.on(game.changed, (next) => {
        if (!next || next.guid === run) return;
        run = next.guid;
        return now.isKnown && now.refresh();
      });
    },
  },
);

async function openWindow(session: Host, window: number): Promise<PickResult> {
  const table = session.get(board);
  try {
    const result = await session.ask(pick, { type, pickGameId: table.value.pickGameId, window });
    await Promise.all([table.refresh(), session.ask(train)]);
    return result;
  } catch (error) {
    // It may have been opened, and only the answer is lost. Or the train has gone.
    await Promise.allSettled([table.refresh(), session.ask(train)]);
    throw error;
  }
}
/** One after the other: each stands on the board that the last one has left. */
const windows = perSession((session) => inTurn(session, openWindow));

/** Played on the server of the pick games, and shown like all games that take tokens. */
export const doors: BoardGame<PickGameBoard, PickResult> = {
  id: type,
  tokens,
  board,
  refreshTokens: { ask: async (host) => (await host.get(train).refresh()) !== undefined },
  rewardsOf: ({ rewardInfoList }) => rewardInfoList,
  play: { ask: (host, [window]) => host.get(windows)(Number(window)) as Promise<PickResult> },
};

const Settings = {
  /** The next jackpot wheel is told by a tip instead of the bar. */
  isJawTooltipsEnabled: flag,
  /** The board sells tickets by itself. */
  isPickALockEnabled: flag,
};
export type DoorsGameSettings = Readonly<Of<typeof Settings>>;
export const getSettings = async (host: Host): Promise<DoorsGameSettings> =>
  (await host.ask(gameSettings(type, Settings))) ?? { isJawTooltipsEnabled: false, isPickALockEnabled: false };
