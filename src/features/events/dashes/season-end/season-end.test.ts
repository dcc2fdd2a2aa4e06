import { expect, test } from 'vitest';
import { GameServer } from '../../../../framework/testkit.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { amountOf } from '../../../../stand-in/inventory.ts';
import type { DashPointsMilestone } from '../../../../store/dash-points/api.ts';
import { DashMarketServer } from '../market/server.ts';
import { dashMarketStandIn } from '../market/stand-in.ts';
import { dashes } from '../pass/stand-in.ts';
import { offerRewards } from './rewards.ts';

const milestone = (pointsNeeded: number, promo?: string, isMissed = false) =>
  ({
    pointsNeeded,
    premiumPlusReward: { bundleId: `b${pointsNeeded}`, isPromo: false },
    ...(promo && { premiumPlusTimeLimitedReward: { bundleId: promo, isPromo: true, isMissed } }),
  }) as DashPointsMilestone;
const milestones = [100, 200, 300, 400, 500, 600, 700].map((points) => milestone(points, points === 300 ? 'p' : undefined));
const all = new Map([...milestones.map(({ pointsNeeded }) => `b${pointsNeeded}`), 'promo_p'].map((key) => [key, key]));

test.each([
  ['below the first milestone', 99, all, []],
  ['in the middle', 300, all, ['promo_p', 'b200', 'b100']],
  ['at the end shows the best five', 700, all, ['b700', 'b600', 'b500', 'b400', 'promo_p']],
  ['leaves out what has not come', 200, new Map([['b100', 'b100']]), ['b100']],
])('an offer %s', (_, currentPoints, loaded, shown) =>
  expect(offerRewards({ milestones, currentPoints }, loaded)).toEqual(shown.map((asset, index) => ({ index, asset }))),
);

test('an offer promises no prize of a promotion that the player has missed', () =>
  expect(offerRewards({ milestones: [milestone(300, 'p', true)], currentPoints: 300 }, all)).toEqual([{ index: 0, asset: 'b300' }]));

test('the market opens behind the last prize, and sells each thing once for what further points have brought', async () => {
  const server = new GameServer(dashMarketStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 899)));
  const closed = await server.ask(DashMarketServer.market);
  server.change((player) => dashes.addPoints(player, 41));
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  const { market } = await server.ask(DashMarketServer.trade, { id: 1 });
  await expect(server.ask(DashMarketServer.trade, { id: 1 })).rejects.toThrow('cannot sell 1');
  await expect(server.ask(DashMarketServer.trade, { id: 2 })).rejects.toThrow('cannot sell 2');
  expect([closed?.isOpen, closed?.tokens, market?.isOpen, market?.tokens, gems() - before]).toEqual([false, 0, true, 1, 10]);
});
