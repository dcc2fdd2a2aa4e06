import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { watchFeatureBooster } from './api.ts';
import { featureBoosterStandIn } from './stand-in.ts';

test('watchers share one state, which is forgotten with the last of them', async () => {
  const server = new GameServer(featureBoosterStandIn);
  const { session } = await startGame([], server);
  const give = () => server.change((player) => grant(player, [item(SkuId.EXTRA_PICKS, { amount: 1, subSkuId: 'snakes' })]));
  const seen: unknown[] = [];
  const watch = async () => {
    const [me, before] = [session.child(), seen.length];
    give();
    watchFeatureBooster(me, 'snakes', ({ boosters }) => seen.push(boosters[0]?.amount));
    await expect.poll(() => seen.length).toBe(before + 1);
    return me;
  };
  for (const watcher of [await watch(), await watch()]) watcher.end();
  await watch();
  expect(seen).toEqual([1, 1, 3]);
});
