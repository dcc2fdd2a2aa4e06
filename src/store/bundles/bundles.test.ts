import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { getCoinsAmount, skuOf, SkuId } from '../rewards/api.ts';
import { BundlesServer, getDecoratedBundles, getDecoratedBundlesWithCache, skusForPlayer } from './api.ts';

test.each([
  { why: 'in an order of its own', ids: ['7', '5'] },
  { why: 'without the one that it does not know', ids: ['7'], coins: [0, 7] },
  { why: 'without their ids', ids: [undefined, undefined] },
])('rewards belong to their bundles where a server lists them $why', async ({ ids, coins = [5, 7] }) => {
  const server = new GameServer();
  const bundles = ids.map((id, i) => {
    const skus = [skuOf(SkuId.COINS, Number(id ?? coins[i]))];
    return { id, filteredSkuUnits: skus, allSkuUnits: skus };
  });
  for (const { path } of [BundlesServer.getBundlesList, BundlesServer.decorated]) server.answer(path, () => ({ bundles }));
  const { session } = await startGame([], server);

  const asked = ['5', '7'];
  const decorated = [await getDecoratedBundles(session, asked, 'dashes'), await getDecoratedBundlesWithCache(session, asked, 'dashes')];
  const found = [await skusForPlayer(session, asked), ...decorated.map((all) => all.map(({ allSkuUnits }) => allSkuUnits))];
  expect(found.map((all) => all.map(getCoinsAmount))).toEqual([coins, coins, coins]);
});
