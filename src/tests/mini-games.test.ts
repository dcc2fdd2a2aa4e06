/** Every mini game is played to its end by taps at random, with a new page after each step: `SEED=7 npm test mini-games`. */

import { afterEach, expect, onTestFailed, test, vi } from 'vitest';
import { GameServer, startGame } from '../framework/testkit.ts';
import { Random } from '../runtime/random.ts';
import { wallet } from '../runtime/wallet.ts';
import { amountOf, type Item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { currencyStandIn } from '../store/balance/stand-in.ts';
import { getSkuAmount, SkuId } from '../store/rewards/api.ts';
import { type Button, miniGames, type Page } from './mini-games.ts';

/** The server's luck repeats itself, too: its games draw from here when they are loaded. */
const seed = vi.hoisted(() => {
  const first = Number(process.env['SEED'] ?? 1);
  let state = first;
  Math.random = () => (state = (state * 48_271 + 11) % 2_147_483_647) / 2_147_483_647;
  return first;
});

/** Leads away from a game, or explains it. */
const leaves = /#(close|exit|back|info|btn_?(back|close|info))/i;
/** Costs something, takes a choice back, or gives up what was won. */
const never = /#(buy|booster|offerItem|plus|minus|bigSKU|later|postpone|giveUp|btn_?(clear|no|price)|casinoBtn)/i;

const purseOf = (player: Player) => ({ coins: player.coins, gems: amountOf(player, SkuId.GEMS) });
const worthOf = (items: readonly Item[]) => ({ coins: getSkuAmount(items, SkuId.COINS), gems: getSkuAmount(items, SkuId.GEMS) });

const [mostVisits, patientTurns, patienceMs] = [200, 10, 20_000];

/** Views move by frames, and the rest happens as soon as it can. */
async function moveOn({ screen, settle }: Page): Promise<void> {
  screen.game.frame(200);
  await settle();
}

afterEach(() => void vi.restoreAllMocks());

test.each(Object.entries(miniGames))('%s', async (name, game) => {
  vi.spyOn(console, 'warn').mockReturnValue(); // there are no pictures, and no paths for balls
  const errors = vi.spyOn(console, 'error');
  const random = new Random(seed);
  const taps: string[] = [];
  onTestFailed(() => console.log(`${name} with SEED=${seed}:\n${taps.join('\n')}`));

  const server = new GameServer(currencyStandIn, ...game.standIns);
  server.change((player) => {
    player.level = 90;
    game.won(player);
  });
  const before = server.change(purseOf);
  let prizes: readonly (readonly Item[])[] = [[]]; // free spins bring nothing by themselves
  function look() {
    const now = server.change((player) => ({
      isOver: game.isOver(player),
      prizes: game.prizes(player),
      purse: purseOf(player),
      all: JSON.stringify([...player.kept]),
    }));
    if (now.prizes.length > 0) ({ prizes } = now);
    return now;
  }

  /** What leads on; where nothing does, something has to be closed first. None when the game is over and has paid. */
  async function choices(page: Page): Promise<readonly Button[]> {
    const end = performance.now() + patienceMs;
    for (let turns = 0; performance.now() < end; turns++) {
      const { isOver, purse } = look();
      const buttons = page.buttons().filter((one) => !never.test(one.name));
      const leading = buttons.filter((one) => !leaves.test(one.name));
      if (!isOver) leading.push(...(game.things?.(page, server) ?? []));
      if (leading.length > 0) return leading;
      if (turns > patientTurns && buttons.length > 0) return buttons;
      if (turns > patientTurns && isOver && page.session.get(wallet).shown === purse.coins) return [];
      await moveOn(page);
    }
    return expect.fail(`Nothing leads on. There is: ${page.tappable().join(', ') || 'nothing to tap'}`);
  }

  let shown = 0;
  for (let visits = 0; !look().isOver; visits++) {
    expect(visits).toBeLessThan(mostVisits);
    const page = await startGame(game.modules, server, game.scenes);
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
  expect(prizes.map(worthOf)).toContainEqual({ coins: coins - before.coins, gems: gems - before.gems });
  expect({ shown, errors: errors.mock.calls.map(String) }).toEqual({ shown: coins, errors: [] });
});
