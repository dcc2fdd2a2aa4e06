import { expect, onTestFailed, vi } from 'vitest';
import type { SceneSource } from '../engine/scenes/source.ts';
import type { Module } from '../framework/feature.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { type BusRequest, isServed } from '../runtime/bus.ts';
import { Random } from '../runtime/random.ts';
import { wallet } from '../runtime/wallet.ts';
import { amountOf } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import type { StandIn } from '../stand-in/stand-in.ts';
import { balances } from '../store/balance/module.ts';
import { currencyStandIn } from '../store/balance/stand-in.ts';
import { SkuId } from '../store/rewards/api.ts';
import { unlockStandIn } from '../store/unlock/stand-in.ts';

export type Page = Awaited<ReturnType<typeof startGame>>;
export type Button = Pick<ReturnType<Page['buttons']>[number], 'name' | 'tap'>;

/** A game, and how a player comes to its end. */
export interface PlayableGame {
  readonly modules: readonly Module[];
  readonly standIns: readonly StandIn[];
  readonly scenes?: readonly SceneSource[];
  /** By what players come by it. */
  readonly won: (player: Player) => unknown;
  /** Opens it on a new page, unless it opens by itself. */
  readonly opens?: (page: Page, server: GameServer) => unknown;
  /** What is touched in it, and is no button. */
  readonly things?: (page: Page, server: GameServer) => readonly Button[];
  /** With what it is played. While any of these can be tapped nothing else is. */
  readonly moves?: RegExp;
  /** The screen that stays when it is over, with the next board. */
  readonly stays?: RegExp;
  readonly isOver: (player: Player) => boolean;
}

/** Asks for the game as soon as it is there. */
export const asks =
  <A, R>(method: BusRequest<A, R>, args: A) =>
  async ({ session }: Page) => {
    while (!isServed(session, method)) await session.delay(10);
    return session.ask(method, args);
  };

/** Leads away from a screen, or explains it. */
export const leaves = /#(close|exit|back|info|btn_?(back|close|info))/i;
/** Costs something, takes a choice back, or gives up what was won. */
const never = /#(buy|booster|gemsBtn|offer(Item|Btn)|plus|minus|bigSKU|later|postpone|giveUp|btn_?(clear|no|price)|casinoBtn)/i;

const [mostVisits, patientTurns, patienceMs] = [200, 10, 60_000];
/** Some boards are laid out before the player's eyes: partly by the clock, partly by frames, of which a busy computer makes few. */
const [layingOutMs, layingOutTurns] = [4000, 100];

/** Views move by frames, and the rest happens as soon as it can. */
export async function moveOn({ screen, settle }: Page): Promise<void> {
  screen.game.frame(200);
  await settle();
}

/**
 * Plays a game to its end by taps at random, with a new page after each step. Gives what it has brought, and checks that the
 * player sees it in the end. `looks` is called with the player between the taps.
 */
export async function playAtRandom(name: string, game: PlayableGame, seed: number, looks: (player: Player) => void = () => {}) {
  vi.spyOn(console, 'warn').mockReturnValue(); // there are no pictures, and no paths for balls
  const errors = vi.spyOn(console, 'error');
  const random = new Random(seed);
  const taps: string[] = [];
  onTestFailed(() => console.log(`${name} with SEED=${seed}:\n${taps.join('\n')}`));

  const purseOf = (player: Player) => ({ coins: player.coins, gems: amountOf(player, SkuId.GEMS) });
  const server = new GameServer(currencyStandIn, unlockStandIn, ...game.standIns);
  server.change((player) => {
    player.level = 90;
    game.won(player);
  });
  const before = server.change(purseOf);
  const look = () =>
    server.change((player) => {
      looks(player);
      return { isOver: game.isOver(player), purse: purseOf(player), all: JSON.stringify([...player.kept]) };
    });

  /** What leads on; where nothing does, something has to be closed first. None when the game is over and has paid. */
  async function choices(page: Page): Promise<readonly Button[]> {
    const start = performance.now();
    const past = () => performance.now() - start;
    for (let turns = 0; past() < patienceMs; turns++) {
      const { isOver, purse } = look();
      const buttons = page.buttons().filter((one) => !never.test(one.name) && !(isOver && game.stays?.test(one.name)));
      const leading: Button[] = buttons.filter((one) => !leaves.test(one.name));
      if (!isOver) leading.push(...(game.things?.(page, server) ?? []));
      const moves = leading.filter((one) => game.moves?.test(one.name));
      if (moves.length > 0) return moves;
      if (leading.length > 0) return leading;
      const isWaitingForMoves = game.moves && !isOver && (past() < layingOutMs || turns < layingOutTurns);
      if (turns > patientTurns && buttons.length > 0 && !isWaitingForMoves) return buttons;
      if (turns > patientTurns && isOver && page.session.get(wallet).shown === purse.coins) return [];
      await moveOn(page);
    }
    return expect.fail(`Nothing leads on. There is: ${page.tappable().join(', ') || 'nothing to tap'}`);
  }

  let shown = 0;
  for (let visits = 0; !look().isOver; visits++) {
    expect(visits).toBeLessThan(mostVisits);
    const page = await startGame([balances, ...game.modules], server, game.scenes);
    await page.session.get(wallet).updateScores();
    const playing = Promise.resolve(game.opens?.(page, server)).catch(() => {}); // the page is closed in the middle of it
    /** A step is over when the server knows of it. */
    for (let isDone = false; !isDone;) {
      const button = random.pick(await choices(page));
      if (!button) break;
      taps.push(`${visits}: ${button.name}`);
      const { all } = look();
      await button.tap();
      await moveOn(page);
      const now = look();
      isDone = now.all !== all && !now.isOver;
    }
    shown = page.session.get(wallet).shown;
    page.session.end();
    await playing;
  }
  const { coins, gems } = server.change(purseOf);
  const told = errors.mock.calls.map(String).filter((line) => !line.includes('[Downloads]')); // nor are there portraits
  expect({ shown, errors: told }).toEqual({ shown: coins, errors: [] });
  return { coins: coins - before.coins, gems: gems - before.gems };
}
