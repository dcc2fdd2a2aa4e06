import { expect, onTestFinished, test, vi } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { IFeatureProvider, startModule } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { RemoteTutorials } from '../../framework/tutorial/progress.ts';
import { answer } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import { provide } from '../../runtime/inject.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { charge, grant, item } from '../../stand-in/inventory.ts';
import { sells } from '../../stand-in/sales.ts';
import { days } from '../../stand-in/time.ts';
import { GlimStore } from '../api.ts';
import { secondCurrencies } from '../balance/currencies.ts';
import { currencyStandIn } from '../balance/stand-in.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { paymentPageStandIn } from '../pages/stand-in.ts';
import { GlimBucks, GlimBucksV2 } from './api.ts';
import bucksScenes from './bucks.scene.ts';
import { glimBucks, glimBucksV2 } from './module.ts';
import { bucksStandIn } from './stand-in.ts';
import { balanceFrom, BucksServer, migrationFrom } from './v2/server.ts';

test('the total is that of the living bunches, the earliest first', () => {
  const warnings = vi.spyOn(console, 'warn').mockReturnValue();
  const timers = [
    [100, -1],
    [0, 5],
    [200, 9],
    [50, 2],
  ].map(([amount, left]) => ({ amount: amount!, expirationTs: clock.now() + days(left!) }));
  const { total, bunches } = balanceFrom({ balance: 500, timers })!;
  expect([total, bunches.map(({ amount }) => amount), balanceFrom({ balance: undefined, timers })]).toEqual([250, [50, 200], undefined]);
  expect(warnings.mock.calls[0]!.join()).toContain('filteredBunches.length = 2, dto.timers.length = 4');
  warnings.mockRestore();
});

test('one broken reward empties the list, but keeps the old balance', () => {
  const migration = migrationFrom({ balanceBefore: 7, rewards: [item(SkuId.COINS, 5), { skuId: '2', skuData: undefined }] });
  expect(migration).toMatchObject({ balanceBefore: 7, rewards: [], hasCoinsReward: false });
});

test('bucks are spent from the oldest bunch, and end after two weeks', async () => {
  const server = new GameServer(bucksStandIn);
  const give = (amount: number) => server.change((player) => grant(player, [item(SkuId.GLIM_BUCKS, amount)]));
  give(10);
  server.skip(days(10));
  give(5);
  server.change((player) => charge(player, SkuId.GLIM_BUCKS, 4));
  server.skip(days(5));
  expect(await server.ask(BucksServer.balance)).toMatchObject({ balance: 5, timers: [{ amount: 5 }] });
});

test('what is left of bucks is whole cents, and pays for what costs just as much', async () => {
  const server = new GameServer(bucksStandIn);
  const pay = (cost: number) => server.change((player) => charge(player, SkuId.GLIM_BUCKS, cost));
  server.change((player) => grant(player, [item(SkuId.GLIM_BUCKS, 6)]));
  pay(4.99);
  expect(await server.ask(BucksServer.balance)).toMatchObject({ balance: 1.01, timers: [{ amount: 1.01 }] });
  pay(1.01);
  expect(await server.ask(BucksServer.balance)).toEqual({ balance: 0, timers: [] });
});

test('a player of the old bucks collects the new ones and is led into the store', async () => {
  const server = new GameServer(bucksStandIn, currencyStandIn);
  server.change((player) => (switchFor(player, { glimBucksV2: false }), grant(player, [item(SkuId.GLIM_BUCKS, 3)])));
  const { session, tap, screen } = await startGame([], server);
  session.scope.add(provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => false, isSegmentIdEnabled: () => false })));
  const opened: unknown[] = [];
  answer(RemoteTutorials, { hasTutorial: () => true })(session);
  answer(GlimStore, { open: (_, request) => (opened.push(request), {}) })(session);
  await startModule(session, glimBucksV2);
  const migrated = session.ask(GlimBucksV2.migrate);
  await tap('collectBtn');
  expect([await migrated, opened, server.change(({ coins }) => coins)]).toMatchObject([
    true,
    [{ tab: 'GLIM_BUCKS', hasGlimBucksReward: true }],
    1_030_000,
  ]);
  expect(await session.ask(GlimBucksV2.timersWidget, { node: screen })).toBe(false);
});

test('the first bucks are explained at the button that collects them, and the next ones are not', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { session, screen, see, tap, staysAway } = await startGame([glimBucks], new GameServer(currencyStandIn));
  const collectAll = Object.assign(new SceneNode(screen.game), { id: 'collectAllBtn', x: 640, y: 360, width: 200, height: 80 });
  screen.add(collectAll);
  const first = session.ask(GlimBucks.onboard, { collectAll });
  expect((await see('tooltipTxt')).text).toBe('bucks_tipCollect');
  await tap('collectAllBtn');
  await vi.advanceTimersByTimeAsync(3000);
  await tap('sceneGlimBucksInfo@.object#closeBtn');
  await first;
  session.start((me) => me.ask(GlimBucks.onboard, { collectAll }));
  expect(await staysAway('tooltipTxt')).toBe(true);
});

sells('COINS_V2', [{ cost: 4.99, items: [item(SkuId.COINS, 500)] }]);
test.each([
  { bucks: 0, paying: 'bucks_tooFew', waiting: ['noBunchesTxt'] },
  { bucks: 500, paying: 'bucks_firstTime', waiting: ['hurryTxt'] },
])('whoever has $bucks bucks reads what they can do with them', async ({ bucks, paying, waiting }) => {
  const server = new GameServer(bucksStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => bucks > 0 && grant(player, [item(SkuId.GLIM_BUCKS, bucks)]));
  const { session, screen, see } = await startGame([glimBucks, glimBucksV2], server, bucksScenes);
  await session.get(secondCurrencies).refreshBalance('SILENT');
  await session.ask(GlimBucksV2.timersWidget, { node: screen });
  const told = ['hurryTxt', 'noBunchesTxt'].filter((id) => screen.find(id)!.visible);
  const { options } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  session.start((me) => me.ask(GlimBucks.offerPayment, { option: options[0]! }));
  await see('useBucksBtn');
  await expect.poll(async () => (await see('hintTxt')).text).toBe(paying);
  expect(told).toEqual(waiting);
});
