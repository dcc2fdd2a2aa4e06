import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { SourceFor } from '../../../runtime/signal.ts';
import { type BoardBooster, BoardGameServer, type BoardTokensUpdate, type BoardType, TokensReceived } from './server.ts';

const log = logger('BoardGames', Category.FEATURE);

export interface BoardShortInfo {
  readonly expiresAt: number;
  readonly challengeId: string;
}
/** The challenge that runs; nothing between two of them. */
export async function getShortInfo(host: Host, boardType: BoardType): Promise<BoardShortInfo | undefined> {
  const info = await host.ask(BoardGameServer.info, { boardType });
  if (!info) log.error('Failed to build BoardShortInfoModel. ShortInfoDto is null.');
  return info && { expiresAt: info.timeLeft, challengeId: info.challengeId };
}

export interface BoardDice {
  readonly regularTokens: number;
  /** Those that end with the challenge. */
  readonly expiringTokens: number;
  readonly totalTokens: number;
  readonly maxTokens: number;
  /** What brings the next one, and how far the player is. */
  readonly amount?: number | undefined;
  readonly minSpinAmount?: number | undefined;
  readonly total?: number | undefined;
}
export async function getUserProgress(host: Host, boardType: BoardType): Promise<BoardDice | undefined> {
  const answer = await host.attempt(host.ask(BoardGameServer.progress, { boardType }));
  if (!answer) {
    log.warn(`Failed to get user progress for ${boardType}`);
    return undefined;
  }
  const { goal, state, ...tokens } = answer;
  return { ...tokens, ...goal, ...state };
}

/** Whether the server has armed it for the next move. Some refuse that, some only say no. */
export const activateBooster = (host: Host, boardType: BoardType, booster: BoardBooster): Promise<boolean> =>
  host.ask(BoardGameServer.activateBooster, { boardType, booster });

const counts = ['tokens', 'regularTokens', 'expiringTokens', 'maxTokens', 'timestamp'] as const;

/** The player has got dice, or spent them: `host.on(boardTokensUpdated, …)`. */
export const boardTokensUpdated: SourceFor<BoardTokensUpdate, Host> = {
  add: (listener, host) =>
    TokensReceived.add((update) => {
      if (!update) return log.warn('Failed to bind board game tokens update. dto is undefined.');
      if (counts.some((count) => update[count] < 0)) return log.warn('Failed to bind board game tokens update. dto data is incorrect.');
      listener(update);
    }, host),
};
