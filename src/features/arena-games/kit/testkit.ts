import { expect } from 'vitest';
import type { Module } from '../../../framework/feature.ts';
import { type GameServer, startGame } from '../../../framework/testkit.ts';
import { Random } from '../../../runtime/random.ts';
import { wallet } from '../../../runtime/wallet.ts';
import type { Player } from '../../../stand-in/player.ts';
import { type BoardGame, totalTokens } from './api.ts';

interface Playing<B, R> {
  readonly game: BoardGame<B, R>;
  readonly modules?: readonly Module[];
  /** Brings tokens, so that they last. */
  readonly give: (player: Player) => void;
  /** Any move that the board allows. */
  readonly move: (board: B, random: Random) => readonly unknown[];
  /** What the player sees of the board, without moments, which differ by milliseconds. */
  readonly sees: (board: B) => unknown;
  /** It has paid what it has shown. */
  readonly isPaid: (result: R) => boolean;
  /** In tokens; one unless said. */
  readonly price?: (playArguments: readonly unknown[]) => number;
}

/** Plays by random moves until the board pays, as somebody who closes the page after each. Gives the last result. */
export async function playsToReward<B, R>(server: GameServer, playing: Playing<B, R>): Promise<R> {
  const { game, modules = [], give, move, sees, isPaid, price = () => 1 } = playing;
  const random = new Random();
  server.change(give);
  let left: { readonly board: unknown; readonly tokens: number } | undefined;
  let path: string | undefined;
  for (let moves = 0; moves < 500; moves++) {
    const { session } = await startGame(modules, server);
    const [board, tokens] = await Promise.all([session.ask(game.board), session.ask(game.tokens)]);
    const found = { board: sees(board), tokens: totalTokens(tokens) };
    expect(found).toEqual(left ?? found);

    const playArguments = move(board, random);
    if (path && random.chance(0.1)) {
      server.failOnce(path);
      await expect(session.ask(game.play, playArguments)).rejects.toThrow(path);
      left = found; // what the server has not played costs nothing
      session.end();
      continue;
    }
    const { length } = server.calls;
    const result = await session.ask(game.play, playArguments);
    path = server.calls[length];
    const after = totalTokens(session.get(game.tokens).value);
    if (game.rewardsOf(result).length === 0) expect(after).toBe(found.tokens - price(playArguments));
    left = { board: sees(session.get(game.board).value), tokens: after };
    const purse = session.get(wallet);
    expect(purse.shown).toBe(server.change(({ coins }) => coins));
    session.end();
    if (isPaid(result)) return result;
  }
  throw new Error('After 500 moves the board has not paid');
}
