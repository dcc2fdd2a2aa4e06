import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { deliver, ordersOn, sells } from '../../stand-in/sales.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { getCoinsAmount, postProcess, skuOf } from '../../store/rewards/api.ts';
import { userBonuses } from '../../store/user-bonuses/api.ts';
import { UserBonusServer } from '../../store/user-bonuses/server.ts';
import { heldBonuses, holdBonus, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import drawn from './drinks.scene.ts';
import { lookOf, shakeOf } from './model.ts';
import { drinksOnUsModule } from './module.ts';
import { holdDrinks } from './stand-in.ts';

async function enter(give: (player: Player) => unknown) {
  const server = new GameServer(userBonusStandIn, currencyStandIn);
  server.change(give);
  const game = await startGame([drinksOnUsModule], server, drawn);
  return { ...game, server, coins: () => server.change((player) => player.coins) };
}
const drink = (percentage: number, type = 'MOJITO') => ({ type, percentage, hasExtraDrink: false });

sells('COINS_V2', [{ cost: 99.99, items: [item(SkuId.COINS, 500)] }]);

test.each([4, 5])('at level %d, too, the drinks of a purchase all win now and then, and not always', (level) => {
  const served = new GameServer(userBonusStandIn).change((player) => {
    player.level = level;
    for (let i = 0; i < 30; i++) deliver(player, ordersOn(player, 'COINS_V2')[0]!);
    return [heldBonuses(player, 'DRINKS_ON_US').length > 0, heldBonuses(player, 'DRINKS_ON_US_WIN_ALL').length > 0];
  });
  expect(served).toEqual([true, true]);
});

test('one drink after the other, until none is on the house, and then the coins', async () => {
  const bonusInfo = { wonCocktails: [drink(10), drink(12.5, 'PINA_COLADA')], lostCocktails: [drink(40)] };
  const { tap, see, coins } = await enter((player) => holdBonus(player, 'DRINKS_ON_US', [skuOf(SkuId.COINS, 225)], bonusInfo));
  const before = coins();
  await tap('shakerBtn', 1);
  await tap('shakerBtn', 0);
  const total = await see('percentTxt');
  await tap('collectBtn');
  await expect.poll(coins).toBe(before + 225);
  expect(total.text).toBe('+22.5%');
});

test('where every drink wins, one tap opens all of them', async () => {
  const { tap, see, coins, server } = await enter((player) => holdDrinks(player, { isWinAll: true }));
  const [bonus] = server.change((player) => heldBonuses(player, 'DRINKS_ON_US_WIN_ALL'));
  const before = coins();
  await tap('shakerBtn', 3);
  await see('winAllTxt');
  await tap('collectWinAllBtn');
  await expect.poll(coins).toBe(before + getCoinsAmount(bonus!.items));
});

test('drinks are served under whatever name the server holds them', async () => {
  const bonusInfo = { wonCocktails: [drink(10)], lostCocktails: [drink(40)] };
  const { tap, coins } = await enter((player) => holdBonus(player, 'PROMOTION', [skuOf(SkuId.COINS, 100)], bonusInfo));
  const before = coins();
  await tap('shakerBtn');
  await tap('collectBtn');
  await expect.poll(coins).toBe(before + 100);
});

test('where no drink loses, the server needs no list of lost ones', async () => {
  const bonusInfo = { wonCocktails: [drink(10)], lostCocktails: null };
  const { tap, coins } = await enter((player) => holdBonus(player, 'DRINKS_ON_US_WIN_ALL', [skuOf(SkuId.COINS, 100)], bonusInfo));
  const before = coins();
  await tap('shakerBtn');
  await tap('collectWinAllBtn');
  await expect.poll(coins).toBe(before + 100);
});

test('drinks that bring nothing need no percentage to stand on the bar', async () => {
  const bonusInfo = { wonCocktails: [drink(10)], lostCocktails: [{ type: 'MOJITO' }, { type: 'COSMOPOLITAN' }] };
  const { see, tappable } = await enter((player) => holdBonus(player, 'DRINKS_ON_US', [skuOf(SkuId.COINS, 100)], bonusInfo));
  await see('shakerBtn');
  await expect.poll(() => tappable().filter((name) => name.endsWith('#shakerBtn')).length).toBe(3);
});

test('the drinks of a purchase are served as soon as the server has them', async () => {
  const { session, server, see, settle, tappable } = await enter(() => {});
  await postProcess(session, [skuOf(SkuId.COCKTAIL_BONUS, 1)]);
  await settle();
  expect(tappable()).toEqual([]);
  server.change((player) => holdDrinks(player));
  await see('shakerBtn');
});

test('drinks that come before the game has heard of their purchase are served once, and nobody asks for others', async () => {
  const { session, server, tap, settle, tappable } = await enter(() => {});
  const asked = () => server.calls.filter((path) => path.endsWith('bonuses')).length;
  await settle();
  server.change((player) => holdDrinks(player, { isWinAll: true }));
  await session.get(userBonuses).refresh();
  await postProcess(session, [skuOf(SkuId.COCKTAIL_BONUS, 1)]);
  await tap('shakerBtn');
  await tap('collectWinAllBtn');
  await settle();
  const before = asked();
  await session.delay(1200);
  expect([before > 0, asked() - before, tappable()]).toEqual([true, 0, []]);
});

test('a bonus without drinks is told once and paid, and leaves the player where they are', async () => {
  const noted = vi.spyOn(console, 'error').mockReturnValue();
  const { tap, settle, tappable, coins } = await enter((player) => holdBonus(player, 'DRINKS_ON_US', [skuOf(SkuId.COINS, 5)]));
  const before = coins();
  await tap('okBtn');
  await expect.poll(coins).toBe(before + 5);
  await settle();
  expect([noted.mock.calls.map(String).join().includes('Wrong GetUserBonuses response'), tappable()]).toEqual([true, []]);
  noted.mockRestore();
});

test('drinks that were paid elsewhere meanwhile are not paid again', async () => {
  const { tap, server, coins } = await enter((player) => holdDrinks(player, { isWinAll: true }));
  await tap('shakerBtn');
  const [bonus] = server.change((player) => heldBonuses(player, 'DRINKS_ON_US_WIN_ALL'));
  await server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
  const paid = coins();
  await tap('collectWinAllBtn');
  await expect.poll(() => server.calls.filter((path) => path.endsWith('bonuses/collect')).length).toBeGreaterThan(1);
  expect(coins()).toBe(paid);
});

test('the drink with coconut is shaken in a way of its own, and one that nobody knows looks like any other', () => {
  expect(['PINA_COLADA', 'COSMOPOLITAN', 'TOMORROWS_DRINK'].map((type) => [lookOf(type), shakeOf(type)])).toEqual([
    ['PINA_COLADA', 'ShowAnimationPinaColada'],
    ['COSMOPOLITAN', 'ShowAnimation1'],
    ['MOJITO', 'ShowAnimation1'],
  ]);
});

test('drinks that the server has not paid come back with the next visit to the lobby', async () => {
  const bonusInfo = { wonCocktails: [], lostCocktails: [drink(40), drink(20)] };
  const { tap, see, settle, coins, server, leaveLobby, returnToLobby } = await enter((player) =>
    holdBonus(player, 'DRINKS_ON_US', [skuOf(SkuId.COINS, 100)], bonusInfo),
  );
  const before = coins();
  server.failOnce(UserBonusServer.collect.path);
  await tap('shakerBtn');
  expect((await see('percentTxt')).text).toBe('+0%'); // it has lost
  await tap('collectBtn');
  await tap('okBtn');
  await settle();
  leaveLobby();
  returnToLobby();
  await tap('shakerBtn');
  await tap('collectBtn');
  await expect.poll(coins).toBe(before + 100);
});
