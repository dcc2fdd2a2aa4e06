import { afterEach, expect, test, vi } from 'vitest';
import { choose } from '../../../bonus/games.stand-in.ts';
import { bonusGameStandIn } from '../../../bonus/stand-in.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { holdGachaGame } from '../../../minigames/gacha/stand-in.ts';
import { range } from '../../../runtime/numbers.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsForGem } from '../../../stand-in/economy.ts';
import { amountOf } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { type Order, ordersOn } from '../../../stand-in/sales.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { QuestGacha } from './api.ts';
import { gachaState, layersOf, type QuestGachaReward } from './model.ts';
import { questGachaModule } from './module.ts';
import { GachaServer, type PreviewAnswer } from './server.ts';
import { miniGameConfiguration, newMiniGame, questGachaStandIn, settleMiniGame } from './stand-in.ts';

// A console that one test has silenced must speak again in the next.
afterEach(() => void vi.restoreAllMocks());

/** A player with a new game of so many picks. */
async function start(count: number) {
  const server = new GameServer(bonusGameStandIn, questGachaStandIn, paymentPageStandIn);
  // The prizes are shuffled, so a test can name a shell by its index but can't count on what it
  // holds.
  const gameId = server.change((player) => newMiniGame(player, count));
  const game = await startGame([questGachaModule], server);
  // The configuration is read anew at each call, so a second play begins with the picks that are
  // left, such as 1 of 2. Once the game is collected there is none to read.
  const play = () => game.session.ask(QuestGacha.play, server.change((player) => miniGameConfiguration(player, gameId)!) as never);
  const picks = () => server.change((player) => miniGameConfiguration(player, gameId)?.picksAmount);
  return { ...game, server, gameId, play, picks };
}

test('the rest of the shells can be played later, and all is paid once', async () => {
  const { server, gameId, play, picks, tap, see } = await start(2);
  const first = play();
  await tap('confirmBtn');
  await tap('shellBtn', 0);
  await expect.poll(picks).toBe(1);
  await tap('sceneMiniGame@.object#closeBtn');
  expect(await first).toBe(false);
  // One pick is left, so nothing can be collected yet; the shell opened in the second play brings
  // it to 0.
  await expect(server.ask(GachaServer.collect, { gameId })).rejects.toThrow(/not over/);

  const second = play();
  await tap('shellBtn', 1);
  await tap('grabBtn');
  await see('collectProgress'); // what was won collects itself
  expect(await second).toBe(true);
  // The game is no longer held once it is collected, so asking again pays nothing.
  expect(await server.ask(GachaServer.collect, { gameId })).toEqual({ rewardResults: [] });
});

test('shells that another device has opened stand open here after a tap, and a game that it has collected closes', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { server, gameId, play, tap, see, screen } = await start(4);
  const playing = play();
  await tap('confirmBtn');
  await see('shellBtn');
  // The screen was drawn before this change and still shows both shells closed. The server now has
  // 2 of 4 picks left and no longer offers shells 0 and 1, so the tap on shell 0 can't open it
  // again.
  server.change((player) => [0, 1].map((shell) => choose(player, gameId, shell)));
  const shown = () => {
    const shells = screen.game.screen.all(SceneNode).filter(({ id }) => id === 'shell');
    return shells.slice(0, 3).map(({ state }) => state);
  };
  await tap('shellBtn', 0);
  await tap('okBtn');
  await expect.poll(shown).toEqual(['opened', 'opened', 'closed']);
  // Spends the 2 picks left and collects the game, so the next tap asks for a game that the server
  // no longer holds.
  server.change((player) => settleMiniGame(player, gameId));
  await tap('shellBtn', 2);
  await tap('okBtn');
  expect(await playing).toBe(false);
});

test('the last pick opens one shell, however fast the player taps the next, and also when its answer is lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { server, gameId, play, tap, see, screen } = await start(1);
  void play();
  await tap('confirmBtn');
  // The pick counts on the server, which is left with none, but the client gets an error in place
  // of the answer.
  server.answer(`games/${gameId}/play`, () => {
    server.change((player) => choose(player, gameId, 0));
    return Promise.reject(new Unreachable('The answer is lost'));
  });
  await see('shellBtn');
  const nodes = (id: string) => screen.game.screen.all(SceneNode).filter((node) => node.id === id);
  // Nothing is awaited between the two presses, so the second comes before any answer to the
  // first.
  for (const { press } of nodes('shellBtn').slice(0, 2)) {
    press!.begin();
    press!.end();
  }
  const shown = () => [
    nodes('shell')
      .map(({ state }) => state)
      .slice(0, 3),
    server.calls.filter((call) => call.endsWith('/play')).length,
  ];
  // One call in all: neither the second press nor the lost answer may send another.
  await expect.poll(shown).toEqual([['opening', 'over', 'over'], 1]);
});

test.each([10, 60, 120])('at level %i two more shells are worth their gems, and not many times as much', (level) => {
  const server = new GameServer();
  const worth = server.change((player) => {
    Object.assign(player, { level, coins: 0 });
    // Twelve picks open all 12 shells, so luck plays no part. They hold 19 bets in plain coins, 20
    // and 60 in jackpots, and 3 + 8 gems.
    settleMiniGame(player, newMiniGame(player, 12));
    return player.coins / coinsForGem(player) + amountOf(player, SkuId.GEMS);
  });
  const price = server.change((player) => {
    // Extra picks are sold only for a game with none left, so its single pick is spent first.
    choose(player, newMiniGame(player, 1), 0);
    return ordersOn(player, 'GACHA_GAME_EXTRA_PICKS')[0]!.cost;
  });
  // Two shells are worth 2/12 of the whole on average. If all were worth 240 gems, two would be
  // worth 40, and at a price of 20 the ratio would be 2.
  expect((2 * worth) / 12 / price).toBeGreaterThan(0.8);
  expect((2 * worth) / 12 / price).toBeLessThan(5);
});

test('a toy capsule costs no more while a game of shells waits for picks', () => {
  const server = new GameServer();
  const priceOf = (hold: (player: Player) => void) =>
    server.change((player) => {
      // The price of shells is worked out for the player, so the 35 below needs a fixed level.
      player.level = 60;
      hold(player);
      const [{ cost, items }] = ordersOn(player, 'GACHA_GAME_EXTRA_PICKS') as [Order];
      return [cost, items[0]!.skuData.amount];
    });
  // The shells come first, while no capsule waits. The second price is then asked with both games
  // waiting, and the capsule's goes before.
  const [shells, capsule] = [priceOf((player) => newMiniGame(player, 0)), priceOf(holdGachaGame)];
  expect([shells, capsule]).toEqual([
    [35, 2],
    [15, 1],
  ]);
});

test('an empty shell opens, too, and its pick is gone', async () => {
  const { server, gameId, play, tap, see, screen } = await start(1);
  void play();
  await tap('confirmBtn');
  const after = { itemsToSelect: [1, 2], userRewards: [], possibleRewards: [], lastWonRewardId: '', picksLeft: 0, currentState: 'WAIT' };
  server.answer(`games/${gameId}/play`, () => after);
  await tap('shellBtn', 0);
  await expect.poll(async () => (await see('picksTxt')).text).toBe('0');
  expect(screen.game.screen.all(SceneNode).find(({ id }) => id === 'shell')?.state).toBe('opening');
});

test('a reward that makes no sense is told, and stays', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const reward = (fields: Partial<QuestGachaReward>) =>
    ({ rewarded: true, amount: undefined, skuId: undefined, skuData: undefined, ...fields }) as QuestGachaReward;
  // An amount of 0 is wrong for coins. Goods need both skuId and skuData, so the second fails for
  // want of skuData alone.
  const userRewards = [reward({ uid: 'a', type: 'COINS', amount: 0 }), reward({ uid: 'b', type: 'GOODS', skuId: '2' })];
  const state = gachaState('game', { userRewards, possibleRewards: [], lastWonRewardId: 'b' } as unknown as PreviewAnswer);
  expect([state.userRewards, state.lastWonReward]).toEqual([userRewards, userRewards[1]]);
  expect(warned.mock.calls.map(([line]) => String(line).split('-: ')[1])).toEqual([
    'Reward a with type COINS contains wrong amount value = 0',
    "Reward b with type GOODS doesn't contains skuId or dkuData",
  ]);
});

test('nine shells lie in rows of four, four and one', () => {
  // 9 / 4 is rounded up to 3 rows, and the last slice, from 8 to 12, finds one item.
  expect(layersOf(range(9), 4).map(({ items }) => items.length)).toEqual([4, 4, 1]);
});
