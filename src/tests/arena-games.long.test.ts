/** Every arena game is played by taps at random until a board pays, with a new page after each: `SEED=7 npx vitest tests/arena-games`. */

import { afterEach, expect, onTestFailed, test, vi } from 'vitest';
import { seed } from '../../tools/test-luck.ts';
import { heldBonusGames } from '../bonus/games.stand-in.ts';
import { mapRules } from '../features/arena-games/map-board/stand-in.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { Random } from '../runtime/random.ts';
import { wallet } from '../runtime/wallet.ts';
import { switchFor } from '../stand-in/flags.ts';
import { amountOf } from '../stand-in/inventory.ts';
import { days } from '../stand-in/time.ts';
import { currencyStandIn } from '../store/balance/stand-in.ts';
import { SkuId } from '../store/rewards/api.ts';
import type { ArenaGame } from './arena-game.ts';
import { arenaGames } from './arena-games.ts';
import { moveOn, playAtRandom } from './random-play.ts';

const games = Object.entries(arenaGames);
afterEach(() => void vi.restoreAllMocks());

test.each(games)('%s is played to its reward', async (name, game) => {
  expect((await playAtRandom(name, game, seed)).coins).toBeGreaterThan(0);
});

test('the prize for all deserts is a blow at the fair, where the player comes next', async () => {
  const [desert, fair] = [arenaGames['map board']!, arenaGames['hit game']!];
  const both = {
    ...desert,
    modules: [...desert.modules, ...fair.modules],
    standIns: [...desert.standIns, ...fair.standIns],
    scenes: [...desert.scenes!, ...fair.scenes!],
  };
  const { server, page } = await open(both, (player) => {
    switchFor(player, { HitGame: true });
    Object.assign(mapRules.stateOf(player), { board: 2, path: [6], hidden: [] });
  });
  const isWon = () => server.change((player) => heldBonusGames(player).length > 0);
  const names = () => page.buttons().map(({ name }) => name);
  while (names().every((name) => !fair.moves.test(name))) {
    const wanted = [/#collectBtn$/, isWon() ? /#closeBtn$/ : desert.moves];
    const button = wanted.flatMap((one) => page.buttons().filter(({ name }) => one.test(name)))[0];
    await button?.tap();
    await moveOn(page);
  }
  expect(server.change((player) => heldBonusGames(player).map(({ type }) => type))).toEqual(['Hit']);
  page.session.end();
});

/** A player who has opened the game. */
async function open(game: ArenaGame, given: ArenaGame['won'] = () => {}) {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(currencyStandIn, ...game.standIns);
  server.change((player) => {
    player.level = 90;
    game.won(player);
    given(player);
  });
  const page = await startGame(game.modules, server, game.scenes);
  await page.session.get(wallet).updateScores();
  const visit = { isOver: false };
  void Promise.resolve(game.opens?.(page)).then(
    () => (visit.isOver = true),
    () => {},
  ); // the page may close before
  const movesPlayed = () => server.calls.filter((path) => path === game.plays).length;
  return { server, page, visit, movesPlayed };
}
const greeting = /#okBtn$/;

test.each(games.filter(([, { things }]) => !things))('%s takes two quick taps for one move', async (_, game) => {
  const { page, movesPlayed } = await open(game);
  while (movesPlayed() === 0) {
    const buttons = page.buttons();
    const moves = buttons.filter(({ name }) => game.moves.test(name));
    const taps = moves.length > 0 ? [moves[0], moves.at(-1)] : [buttons.find(({ name }) => greeting.test(name))];
    await Promise.all(taps.map((one) => one?.tap()));
    await moveOn(page);
  }
  for (let turn = 0; turn < 5; turn++) await moveOn(page);
  expect(movesPlayed()).toBe(1);
  page.session.end();
});

const prize = /collectBtn|WinningPopup/;
const goodbye = /scene(Inactive|SeasonOver|GameOver|Over)\.object#/;
const events = games.flatMap(([name, game]) => (game.almostWon ? [[name, game, game.almostWon] as const] : []));

test.each(events)('%s finishes the move in which its event ends', async (_, game, { given, move = game.moves }) => {
  const { server, page, visit, movesPlayed } = await open(game, given);
  const purse = () => server.change((player) => [player.coins, amountOf(player, SkuId.GEMS)] as const);
  const before = purse();
  server.meanwhile(game.plays, () => server.skip(days(56)));
  const random = new Random(seed);
  const taps: string[] = [];
  onTestFailed(() => console.log(taps.join('\n')));
  for (let idle = 0; !visit.isOver; await moveOn(page)) {
    const mayLeave = idle > 10 && taps.some((name) => prize.test(name)); // until then it only takes its time
    const wanted = [...(movesPlayed() === 0 ? [move] : []), /#(collect|ok)Btn$/, ...(mayLeave ? [/#closeBtn$/] : [])];
    const buttons = page.buttons();
    const button = random.pick(wanted.map((one) => buttons.filter(({ name }) => one.test(name))).find((all) => all.length > 0) ?? []);
    idle = button ? 0 : idle + 1;
    if (button) taps.push(button.name);
    await button?.tap();
  }
  const [won, over] = [prize, goodbye].map((one) => taps.findIndex((name) => one.test(name))) as [number, number];
  expect(taps.slice(0, over < 0 ? undefined : over)).toContain(taps[won]);
  const [coins, gems] = purse();
  expect(coins + gems).toBeGreaterThan(before[0] + before[1]);
  await expect.poll(() => page.session.get(wallet).shown).toBe(coins);
  page.session.end();
});
