import { newId } from '../runtime/base/bytes.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { anything, byKey, flag, type Form, int, lenient, list, must, num, type Of, reader, text } from '../runtime/record.ts';
import { get, type CallOptions, orNothingOn, post, server, Unreachable } from '../runtime/server.ts';

const Reward = {
  type: text,
  value: num,
  info: {
    amount: num,
    fsMode: int,
    initWinAmount: num,
    betValue: num,
    totalBetValue: lenient(num),
    routeId: text,
    extras: { repeatWin: num },
  },
};
const Combination = { combinationId: int, complete: flag, info: { featureId: int, isWinAll: flag }, rewards: list(Reward) };
const Item = { itemId: int, info: { feature: text, selected: flag } };

/** The usual answers. A game that gets more writes forms of its own. */
export const Preview = { combinations: list(Combination), items: list(Item), selectedItems: list(Item), info: anything, gameOver: flag };
export const Play = { combinations: list(Combination), selectedItems: list(Item), info: anything, gameOver: flag, roundId: int };

const base = 'stage_data:bonus_game_service_path';
/** Milliseconds: the player looks at a game that can't go on meanwhile. A choice that got lost is found again by the preview. */
const patience = { timeoutMs: 20_000 };
const play = (options: CallOptions) =>
  post('games/{gameId}/play', { gameId: must(text), selection: int, guid: must(text) }, anything, { ...patience, ...options });

export const BonusGameServer = server(base, {
  /** Those that the player holds and has not seen the end of; all of them where the type is empty. */
  infos: get('games', { type: text }, { games: list({ gameId: must(text), type: must(text), info: anything }) }, { timeoutMs: 10_000 }),
  preview: get('games/{gameId}', { gameId: must(text) }, anything, patience),
  play: play({}),
  /** The player has seen the end. Answers what the game has brought, and lists it no more. */
  finish: post(
    'games/{gameId}/finish',
    { gameId: must(text), guid: must(text) },
    { win: num, freeSpins: int, mode: int },
    { isRepeatable: true },
  ),
});
const { playAgain } = server(base, { playAgain: play({ isRepeatable: true }) });
/** Whether the server plays a choice once, however often it comes with the same `guid`. */
const Knowing = reader({ knowsGuid: flag });

const Ending = reader(lenient({ gameOver: flag, info: { totalWin: num } }));
const wins = perSession(() => new Map<string, number>());
/** What a game has brought that is over, as the player has seen it. Not every server tells it again when asked to finish. */
export const winOf = (host: Host, gameId: string): number | undefined => host.get(wins).get(gameId);
export const rememberWin = (host: Host, gameId: string, win: number): void => void host.get(wins).set(gameId, win);

/** One game of the service. Nothing, when it gives no answer. */
export interface MiniGameRequest<P, C> {
  startMiniGameRequest(): Promise<P | undefined>;
  miniGameActionRequest(selection: number): Promise<C | undefined>;
}

const fieldsOf = lenient(byKey(anything));
/** What only one game has, its answers may tell in their `info` or beside it. */
function withInfo(answer: unknown): unknown {
  const { info, ...told } = fieldsOf(answer) ?? {};
  return { ...told, info: { ...told, ...fieldsOf(info) } };
}

/** Milliseconds after which a game closes whose choices get no answer: some choose by themselves, and nobody could leave them. */
const longestLost = 30_000;

/**
 * Asks the service for one game; other answers are read by `bonusGameRequest(host, guid, CardPreview, CardPlay)`.
 * After a choice without an answer nobody knows whether it has counted. Only the preview tells, so go on from there.
 */
export function bonusGameRequest<P extends Form = typeof Preview, C extends Form = typeof Play>(
  host: Host,
  gameId: string,
  preview = Preview as unknown as P,
  answer = Play as unknown as C,
): MiniGameRequest<Of<P>, Of<C>> {
  let knowsGuid = false;
  /** Of the first choice in a row without an answer. */
  let lostSince: number | undefined;
  return {
    startMiniGameRequest: () =>
      orNothingOn(
        host.ask(BonusGameServer.preview, { gameId }).then((told) => {
          const game = withInfo(told);
          ({ knowsGuid } = Knowing(game));
          return reader(preview)(game, 'the bonus game');
        }),
        Unreachable,
      ),
    async miniGameActionRequest(selection) {
      const since = (lostSince ??= performance.now());
      const given = await orNothingOn(
        host.ask(knowsGuid ? playAgain : BonusGameServer.play, { gameId, selection, guid: newId() }).then((told) => {
          const played = withInfo(told);
          const ending = Ending(played);
          if (ending?.gameOver) rememberWin(host, gameId, ending.info.totalWin);
          return reader(answer)(played, 'the choice in a bonus game');
        }),
        Unreachable,
      );
      if (given) lostSince = undefined;
      else if (performance.now() - since > longestLost) throw new Unreachable('No choice in the bonus game is answered.');
      return given;
    },
  };
}
