import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { albumsOf, giveCards } from '../glim-cards/collection.stand-in.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import {
  buildDefaultState,
  buildMilestone,
  buildRewards,
  buildState,
  getCurrentMilestone,
  getPackageId,
  progressOf,
} from './milestones.ts';
import { starterKitModule } from './module.ts';
import { starterKitStandIn } from './stand-in.ts';

const none = { isAchieved: false, isLastAchieved: false, isNextToAchieve: false, isFinal: false };
const dto = { points: 5, assetId: 'case', rewards: [] };

test.each([
  ['dto', undefined, none],
  ['isLastAchieved', dto, { ...none, isLastAchieved: true }],
  ['isNextToAchieve', dto, { ...none, isAchieved: true, isNextToAchieve: true }],
])('a milestone that makes no sense names its %s', (argument, data, flags) => {
  expect(() => buildMilestone(data, 1, flags)).toThrow(argument);
});

test('an album without cases has all of its cards as the only one', () => {
  const flags = [500, 120].map((points) => buildDefaultState(points, 500, '').starterKitMilestones[0]);
  expect(flags).toMatchObject([
    { isAchieved: true, isLastAchieved: true, isNextToAchieve: false, isFinal: true },
    { isAchieved: false, isLastAchieved: false, isNextToAchieve: true, isFinal: true },
  ]);
});

test('a case shows the pack that it holds, and one without a pack shows none', () => {
  const kit = skuOf(SkuId.STARTER_KIT, { rewards: [skuOf(SkuId.CARD_PACK, { packageId: 'GOLD' })] } as never);
  const rewards = buildRewards([kit, skuOf(SkuId.GEMS, 5)]);
  expect([rewards.length, getPackageId({ rewards }), getPackageId({ rewards: [] })]).toEqual([1, 'GOLD', '-1']);
});

test('what is in a case may be numbered, and hold no more than its amount', () => {
  const inside = [{ skuId: 200360, skuData: { packageId: 7 } }, { skuId: 1, data: { amount: 5 } }, { skuId: 2 }];
  const [kit] = buildRewards([skuOf(SkuId.STARTER_KIT, { rewards: inside })]);
  expect([kit?.innerRewardsSkuIds, kit?.packageIds]).toEqual([
    ['200360', '1', '2'],
    ['7', '', ''],
  ]);
});

test('cases stand at even distances', () => {
  const at = (points: number) =>
    buildState(
      points,
      100,
      '',
      [10, 50, 100].map((one) => ({ ...dto, points: one })),
    );
  expect([0, 5, 30, 100].map((points) => progressOf(at(points)))).toEqual([0, 1 / 6, 0.5, 1]);
  expect([5, 10].map((points) => getCurrentMilestone(at(points).starterKitMilestones)?.pointsRequired)).toEqual([10, 10]);
});

test('the tenth card brings the first case, once, and its pack lies with the others', async () => {
  const server = new GameServer(albumsStandIn, starterKitStandIn);
  const packs = () => server.change((player) => albumsOf(player).packages.length);
  const give = (count: number) =>
    server.change((player) => void giveCards(player, cardsIn(currentAlbum()).slice(0, count), { triggerType: 'TEST' }));
  give(9);
  const before = packs();
  give(10);
  give(10);
  const { session, tap, see } = await startGame([glimCardsV2Module, starterKitModule], server);
  void session.ask(GlimCards.open, { source: 'EVOLUTION_ALBUM_INTRO', albumId: currentAlbum() });
  expect((await see('nextCaseTxt')).text).toBe('10 / 25');
  await tap('showMoreBtn');
  expect([before, packs()]).toEqual([0, 1]);
});
