import { expect, test, vi } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { SidePanel, SidePanelOutlet } from '../../../machine/side-panel/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsForGem, usualBet } from '../../../stand-in/economy.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { type Order, ordersOn } from '../../../stand-in/sales.ts';
import { hours, minutes } from '../../../stand-in/time.ts';
import { isValid } from './model.ts';
import { betBooster as betBoosterModule } from './module.ts';
import { betBoosterStandIn } from './stand-in.ts';
import { betBooster } from './state.ts';

const model = {
  isActive: true,
  endTime: 100,
  boostPercent: 20,
  spinsLeft: 0,
  winsLeft: 0,
  spinsUsage: { processed: 0, max: 0 },
  winsUsage: undefined,
  totalBoostAmount: 0,
  totalWinAmount: 0,
  boostFreeSpinsMachineIds: [],
};

test.each([
  ['nothing left', {}, false],
  ['wins left', { winsLeft: 2 }, true],
  ['no percent', { winsLeft: 2, boostPercent: 0 }, false],
  ['its time over', { winsLeft: 2, endTime: 50 }, false],
])('a booster with %s', (_, now, valid) => expect(isValid({ ...model, ...now }, 50)).toBe(valid));

test('every spin uses it up, and pays a part of the win once more', async () => {
  const server = new GameServer(betBoosterStandIn);
  server.change((player) => {
    player.level = 120;
    grant(player, [item(SkuId.BET_BOOSTER, { spins: 2, percent: 20 })]);
  });
  const { session } = await startGame([], server);
  expect(await session.ask(betBooster)).toMatchObject({ spinsLeft: 2, isActive: true });
  for (const win of [1000, 500, 9000]) server.spin({ machine: 1, bet: 100, win });
  await expect.poll(() => session.get(betBooster).value?.spinsLeft).toBe(0);
  expect(session.get(betBooster).value).toMatchObject({ isActive: false, totalBoostAmount: 300, totalWinAmount: 1500 });
  expect(isValid(session.get(betBooster).value!, clock.now())).toBe(false);
});

test('the spins that are sold are still there on the next day', () => {
  const server = new GameServer();
  server.change((player) => {
    player.level = 120;
    grant(player, ordersOn(player, 'BET_BOOSTER')[0]!.items);
  });
  server.skip(hours(24));
  server.spin({ machine: 1, bet: 100, win: 1000 });
  expect(server.change(({ coins }) => coins)).toBe(1_000_200);
});

test.each([8, 10, 60, 120])('at level %i hot bets bring what their gems would in the store, and not many times as much', (level) => {
  const server = new GameServer();
  const [worth, price] = server.change((player) => {
    player.level = level;
    const [{ cost, items }] = ordersOn(player, 'BET_BOOSTER') as [Order];
    const { percent, spins } = items[0]!.skuData;
    return [(0.95 * Number(spins) * usualBet(player) * Number(percent)) / 100, cost * coinsForGem(player)] as const;
  });
  expect(worth / price).toBeGreaterThan(0.75);
  expect(worth / price).toBeLessThan(5);
});

test('when its time is up, the player learns what it has brought', async () => {
  const server = new GameServer(betBoosterStandIn);
  server.change((player) => (player.level = 120));
  const { see, settle } = await startGame([betBoosterModule], server);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  server.change((player) => grant(player, [item(SkuId.BET_BOOSTER, { spins: 50, durationMillis: minutes(5) })]));
  server.spin({ machine: 1, bet: 100, win: 1000 });
  await settle();
  server.skip(minutes(5));
  await vi.advanceTimersByTimeAsync(2000); // no longer, or the summary may have closed by itself
  expect((await see('boostAmountTxt')).text).toBe('200');
  vi.useRealTimers();
});

test.each<[string, (module: Host, server: GameServer) => unknown]>([
  ['its time is up', (_, server) => server.skip(minutes(6))],
  ['its flag goes', (module) => module.end()],
])('the side panel shines while the bets are boosted: %s', async (_, end) => {
  const server = new GameServer(betBoosterStandIn);
  server.change((player) => {
    player.level = 120;
    grant(player, [item(SkuId.BET_BOOSTER, { spins: 50, durationMillis: minutes(5) })]);
  });
  const { session, screen, leaveLobby } = await startGame([], server);
  const shining: boolean[] = [];
  session.on(SidePanel.betBoosterShown, () => shining.push(true));
  session.on(SidePanel.betBoosterHidden, () => shining.push(false));
  leaveLobby();
  offer(session, SidePanelOutlet, screen);
  const module = (await startModule(session, betBoosterModule))!;
  await expect.poll(() => shining).toEqual([true]);
  end(module, server);
  await expect.poll(() => shining).toEqual([true, false]);
});
