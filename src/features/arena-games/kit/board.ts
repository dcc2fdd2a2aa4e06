import type { SceneNode } from '../../../engine/nodes/node.ts';
import { coinsArrive } from '../../../framework/motion/coins.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { flyRewards, orAskAgain, postProcess, showUnseenRewards, type Sku } from '../../../store/rewards/api.ts';
import type { BoardGame } from './game.ts';

/** Moves whose results the player still sees, of all games. */
const movesShown = perSession(() => new Observable(0));

/** Lasts until the player has seen what all their moves have brought. */
export const allMovesSeen = (host: Host): Promise<unknown> => reaches(host, host.get(movesShown), (count) => count === 0);

/** Shows what a move has brought. The end of a season waits for it. */
export async function asMove<R>(host: Host, show: () => Promise<R>): Promise<R> {
  const all = host.get(movesShown);
  all.value++;
  try {
    return await show();
  } finally {
    all.value--;
  }
}

/** Lets rewards of the move fly from a node. The balance counts up when the first ones arrive. */
export type Pay = (from: SceneNode, skus: readonly Sku[]) => Promise<void>;

/**
 * Keeps a game's board on the screen: drawn when it comes and whenever it changes, wherever that was played. What comes back
 * plays a move and has its result shown; until that is over the board stands still, and so does the balance.
 *
 *   const move = onBoard(host, digging, (board) => showCells(board.cells));
 *   await move([cell], async ({ rewards }, pay) => { await dig(cell); await pay(view.cell, rewards); });
 */
export function onBoard<B, R>(
  host: Host,
  game: BoardGame<B, R>,
  draw: (board: B) => unknown,
): (playArguments: readonly unknown[], show: (result: R, pay: Pay) => unknown) => Promise<R> {
  const [board, session, purse] = [host.get(game.board), host.get(Session), host.get(wallet)];
  let playing = 0;
  // The player may have played elsewhere, and messages about tokens can get lost.
  if (board.isKnown) host.start(() => board.refresh());
  if (host.get(game.tokens).isKnown) host.start((me) => me.ask(game.refreshTokens));
  board.watch(host, (now) => void (playing === 0 && draw(now)));
  return async (playArguments, show) => {
    const release = host.own(purse.hold());
    const seen = new Set<Sku>();
    const pay: Pay = async (from, skus) => {
      for (const sku of skus) seen.add(sku);
      await Promise.all([flyRewards(host, from, skus), purse.confirm(), host.animate(coinsArrive, release)]);
    };
    const played = orAskAgain(host, () => session.ask(game.play, playArguments));
    playing++;
    try {
      return await asMove(session, async () => {
        const result = await host.wait(played);
        await show(result, pay);
        return result;
      });
    } finally {
      playing--;
      release();
      if (!host.ended && playing === 0) draw(board.value);
      const hasLeft = host.ended;
      session.start(async (me) => {
        const won = game.rewardsOf(await me.wait(played));
        const isUnseen = (sku: Sku) => hasLeft && !seen.has(sku);
        await Promise.all([
          postProcess(
            me,
            won.filter((sku) => !isUnseen(sku)),
          ),
          showUnseenRewards(me, won.filter(isUnseen)),
        ]);
      });
    }
  };
}
