import { clock } from '../../../runtime/clock.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { sum } from '../../../runtime/numbers.ts';
import { anything, type Field, int, list, maybe, must, num, type Of, or, reader, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const log = logger('ArenaGames', Category.FEATURE);

/** Earned by spinning, up to a limit. */
const OrganicTokens = { amount: int, limit: int, /** Of the way to the next one, from 0 to 100. */ nextTokenPercentage: num };
const WidgetInfo = {
  gameId: text,
  gameType: text,
  organicTokens: OrganicTokens,
  /** Bought or won; they have no limit. */ extraTokenAmount: int,
};
export type WidgetInfo = Readonly<Of<typeof WidgetInfo>>;

/** Each game names itself in every call. What its board and its moves look like, only the game knows. */
const featureGameId = must(text);
export const FeatureGameServer = server('stage_data:arena_games_service_path', {
  /** Nothing while the game doesn't run. */
  getWidgetInfo: get('feature-games/{featureGameId}/widget-info', { featureGameId }, maybe(WidgetInfo)),
  getBoardState: get('feature-games/{featureGameId}/board-state', { featureGameId }, anything),
  play: post('feature-games/{featureGameId}/play', { featureGameId, playArguments: list(anything) }, anything, { hasGuid: true }),
});

/** Spins or gifts have changed the player's tokens. */
export const TokensUpdated = message('feature-games.tokens', { featureGameId, ...WidgetInfo });

/** What boards and moves of all games tell of the player's tokens. */
export const TokenAmounts = { organicTokenAmount: int, extraTokenAmount: int };

export interface OptionalToken<T extends string = string> {
  readonly type: T;
  readonly amount: number;
  readonly appliedAmount: number;
}
const readTokens = reader(list({ type: text, amount: int, appliedAmount: int }));

/** The boosters that a player holds: `{ optionalTokens: optionalTokens('WHISTLE', 'DETECTOR') }`. Those of other types are left out. */
export const optionalTokens =
  <const T extends string>(...types: readonly T[]): Field<OptionalToken<T>[]> =>
  (raw, at) =>
    readTokens(raw, at).filter((token): token is OptionalToken<T> => {
      const isKnown = (types as readonly string[]).includes(token.type);
      if (!isKnown) log.warn(`Unknown booster type: ${token.type} was ignored`);
      return isKnown;
    });

/** How many boosters of a type the player holds. */
export const boosterAmount = <T extends string>(state: { readonly optionalTokens: readonly OptionalToken<T>[] }, booster: T): number =>
  sum(state.optionalTokens.map(({ type, amount }) => (type === booster ? amount : 0)));

/** Where the player is among the boards that come one after the other, and what all of them bring in the end. */
export const boardCycle = { currentBoard: or(int, 1), totalBoards: or(int, 1), completionRewards: list(Sku) };

/** A prize that is there until a moment, such as for a board that is solved in time. */
export interface TimedRewards {
  readonly rewards: readonly Sku[];
  readonly until: number;
}
const readTimed = reader({ rewards: list(Sku), remainingMillis: num });
export const timedRewards: Field<TimedRewards> = (raw, at) => {
  const { rewards, remainingMillis } = readTimed(raw, at);
  return { rewards, until: clock.now() + remainingMillis };
};

/** The four levels of a progressive jackpot, in rising order. Each game has names of its own for them. */
export const jackpotTypes = ['JP_TYPE_0', 'JP_TYPE_1', 'JP_TYPE_2', 'JP_TYPE_3'] as const;
export type ArenaJackpotType = (typeof jackpotTypes)[number];
