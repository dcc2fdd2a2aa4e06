import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { days } from '../../../runtime/durations.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { UserBonusServer } from '../../../store/user-bonuses/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { albumsOf } from '../glim-cards/collection.stand-in.ts';
import { glimCardsModule } from '../glim-cards/module.ts';
import { givePackage } from '../glim-cards/packs.stand-in.ts';
import { packTutorial } from '../glim-cards/packs.ts';
import { CollectiblesServer } from '../glim-cards/server.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import drawn from './album-factory.scene.ts';
import { AlbumFactory } from './api.ts';
import { FactoryNotes } from './factory.ts';
import { dailyPackConfigOf, extraPercentOf, FactoryMilestone, skuText } from './model.ts';
import { albumFactoryModule } from './module.ts';
import { AlbumFactoryServer } from './server.ts';
import { albumFactoryStandIn, factoryOf } from './stand-in.ts';

test('a milestone between 100 and 150 points', () => {
  const one = new FactoryMilestone(1, 100, 150, 50, [], false);
  expect([75, 100, 125, 150, 400].map((points) => one.calculateProgress(points))).toEqual([-0.5, 0, 0.5, 1, 1]);
  expect([one.isCompleted(149), one.isCompleted(150), one.getLocalProgress(120), one.getLocalTotalPoints()]).toEqual([
    false,
    true,
    120,
    150,
  ]);
  const last = new FactoryMilestone(1, 100, 150, 50, [], true);
  expect([last.getLocalProgress(120), last.getLocalTotalPoints()]).toEqual([20, 50]);
});

test.each([
  [{ enhancementKey: 'x25_boost7' }, '25'],
  [{ enhancementKey: 'boost' }, ''],
  [{}, ''],
])('%j is better by "%s" percent', (data, percent) => {
  expect(extraPercentOf(skuOf(1, data))).toBe(percent);
});

test('amounts below a picture', () => {
  const text = (amount: number, full?: boolean) => skuText(skuOf(1, amount), full);
  expect([text(0), text(999), text(1000), text(1000, true), text(1_250_000)]).toEqual(['', '999', '1K', '1,000', '1.2M']);
  expect([dailyPackConfigOf(skuOf(1, { configId: 'gold' })), dailyPackConfigOf(skuOf(1))]).toEqual(['gold', '']);
});

test('what the press has printed is handed out once, and others hear of it', async () => {
  const server = new GameServer(albumFactoryStandIn);
  server.change((player) => {
    switchFor(player, { Enhancer: true });
    factoryOf(player).points = 30;
  });
  const { session, tap, settle, tappable } = await startGame([albumFactoryModule], server, drawn);
  session.get(FactoryNotes).Enhancer_HasScrolledLastMilestone = true;
  const told: number[] = [];
  session.on(AlbumFactory.updated, ({ readyCount }) => told.push(readyCount));
  const coins = () => server.change((player) => player.coins);
  const [before, info] = [coins(), await session.ask(AlbumFactory.getInfo)];
  const left = session.ask(AlbumFactory.openProgress);
  await tap('itemBtn', 0);
  await settle();
  const paid = coins() - before;
  await session.ask(AlbumFactoryServer.collect, { milestone: 0 }); // as if the answer had been lost
  const again = tappable().filter((name) => name.endsWith('itemBtn'));
  expect([info, paid > 0, coins() - before - paid, told.at(-1), again]).toEqual([{ readyCount: 1 }, true, 0, 0, []]);
  await tap('sceneEnhancerProgress@.object#closeBtn');
  await left;
});

test('beside the packs the player sees how each of them drives the press', async () => {
  const server = new GameServer(albumsStandIn, albumFactoryStandIn);
  server.change((player) => {
    player.level = 20;
    switchFor(player, { Enhancer: true });
    for (let i = 0; i < 2; i++) givePackage(player, 'SILVER', 'TEST');
  });
  const { session, tap, see } = await startGame([{ ...glimCardsModule, when: () => true }, albumFactoryModule], server);
  await skipTutorial(session, packTutorial, 'Local');
  session.start((host) => host.ask(GlimCards.openPacks, { triggerSource: 'TEST' }));
  const points = async () => (await see('headerTxt')).text;
  const before = await points();
  await tap('scenePackItem.object#openBtn');
  await tap('packBtn');
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await expect.poll(points).toBe('10 / 20');
  expect(before).toBe('0 / 20');
});

test('a prize that is taken on another device is no longer offered, and the press stays when the last pack is opened there', async () => {
  const server = new GameServer(albumsStandIn, albumFactoryStandIn);
  server.change((player) => {
    player.level = 20;
    switchFor(player, { Enhancer: true });
    factoryOf(player).points = 60;
    givePackage(player, 'GOLD', 'TEST');
  });
  const { session, tap, see, settle, tappable } = await startGame([glimCardsModule, albumFactoryModule], server, drawn);
  session.get(FactoryNotes).Enhancer_HasScrolledLastMilestone = true;
  await skipTutorial(session, packTutorial, 'Local');
  const shelf = session.ask(GlimCards.openPacks, { triggerSource: 'TEST' });
  await tap('enhancerHeaderBtn');
  await see('itemBtn', 1);
  const offered = () => tappable().filter((name) => name.endsWith('#itemBtn')).length;
  const before = offered();
  await server.ask(AlbumFactoryServer.collect, { milestone: 0 });
  await expect.poll(offered).toBe(before - 1);
  const packageIds = server.change((player) => albumsOf(player).packages.map(({ id }) => id));
  await server.ask(CollectiblesServer.reveal, { packageIds });
  await settle();
  expect([before, offered()]).toEqual([2, 1]);
  await tap('sceneEnhancerProgress@.object#closeBtn');
  expect(await shelf).toEqual({ remainingPackCount: 0, remainingWildCardCount: 0 });
});

test('what lies on the belt when the season ends waits in the inbox', async () => {
  const server = new GameServer(albumFactoryStandIn, userBonusStandIn);
  const held = async () => (await server.ask(UserBonusServer.list)).bonuses.map(({ bonusType }) => bonusType);
  server.change((player) => {
    switchFor(player, { Enhancer: true });
    Object.assign(factoryOf(player), { points: 130, collected: [0] }); // three are printed
  });
  const before = await held();
  server.skip(days(28));
  expect([before, server.change((player) => factoryOf(player).points), await held()]).toEqual([[], 0, ['PROMOTION', 'PROMOTION']]);
});

test('a pack for each day comes once on each day on which the player does, for a week', async () => {
  const server = new GameServer(albumFactoryStandIn, userBonusStandIn);
  const held: number[] = [];
  for (let day = 0; day < 9; day++) {
    if (day === 0) server.change((player) => grant(player, [item(SkuId.DAILY_PACK, { configId: 'silver' })]));
    for (const _ of [1, 2]) server.raise(LoggedIn, undefined);
    held.push((await server.ask(UserBonusServer.list)).bonuses.length);
    server.skip(days(1));
  }
  expect(held).toEqual([1, 2, 3, 4, 5, 6, 7, 7, 7]);
});
