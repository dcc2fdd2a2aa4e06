import { expect, test, vi } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { Purse } from '../../framework/motion/coins.ts';
import { middleIn } from '../../framework/motion/motion.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { TextResources } from '../../framework/texts.ts';
import { DynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../runtime/bus.ts';
import { provide } from '../../runtime/inject.ts';
import { Ended } from '../../runtime/life.ts';
import { ITextResolver } from '../../runtime/words.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { secondCurrencies } from '../balance/currencies.ts';
import { currencyStandIn } from '../balance/stand-in.ts';
import { showWinningPopup } from '../winning/api.ts';
import * as rewards from './api.ts';
import { Sku, SkuId, skuOf } from './api.ts';
import { iconsOf } from './icons.ts';
import { inventoryStandIn } from './stand-in.ts';
import texts from './texts.en.json';
import { covers } from './texts.ts';

async function play() {
  const server = new GameServer(inventoryStandIn, currencyStandIn);
  const game = await startGame([], server);
  game.session.scope.add(provide(ITextResolver, () => new TextResources(texts)));
  return { ...game, server };
}

test.each<[object, string, number]>([
  [{ skuId: 200, skuData: { amount: 0 } }, 'plain', 0],
  [{ skuId: 200, data: { amount: '5' } }, 'amount', 5],
  [{ skuId: 200, skuData: { amount: 5, subSkuId: 'a' } }, 'plain', 0],
  [{ skuId: 1, skuData: { amount: 5, subSkuId: 'a' } }, 'amount', 5],
  [{ skuId: 1, skuData: { amount: 5, levelBarCoinsMultiplier: 2, itemId: null } }, 'levelBarCoins', 5],
  [{ skuId: 200, skuData: { amount: 5, itemId: 3 } }, 'itemAmount', 5],
  [{ skuId: 200, skuData: { itemId: 3 } }, 'item', 0],
])('%j is of the kind %s and counts %d', (wire, kind, amount) => {
  const sku = Sku(wire);
  expect([rewards.dataKindOf(sku), rewards.getSkuAmount([sku], sku.skuId)]).toEqual([kind, amount]);
});

test('a sub-SKU names machine, feature and amount', () => {
  expect(['10-474-FREE_SPINS-25-x', 'FREE_SPINS'].map((id) => rewards.getMachineDataFromSubSku(id))).toEqual([
    { machineId: 474, featureType: 'FREE_SPINS', featureAmount: 25 },
    { machineId: 0, featureType: 'DEFAULT', featureAmount: 0 },
  ]);
});

test.each<[Sku, string, string, string]>([
  [skuOf(SkuId.COINS, 1500), 'ui/coins-4', '1,500', '1,500 Coins'],
  [skuOf(SkuId.GEMS, 1), 'ui/gem', '1', '1 Gem'],
  [skuOf(SkuId.QUEST_BOOSTER, { durationSec: 90 }), 'Rewards/200289', '2 Minutes', '2 Minutes'],
  [skuOf(SkuId.QUEST_BOOSTER, { duration: 30 }), 'Rewards/200289', '1 Minute', '1 Minute'],
  [skuOf(SkuId.QUEST_BOOSTER), 'Rewards/200289', ' ', ' '],
  [skuOf(SkuId.STAMP_IT, { amount: 3, subSkuId: 'a-b-c' }), `Rewards/${SkuId.STAMP_IT}-b-1`, '3', 'Stamps: 3'],
  [skuOf(SkuId.COINS_MULTIPLIER, { subSkuId: 'huge', multiplier: 3 }), `Rewards/${SkuId.COINS_MULTIPLIER}-medium`, 'X3', 'Coin Multiplier'],
  [skuOf(SkuId.PIPVAULT, { durationSec: 5400 }), `Rewards/${SkuId.PIPVAULT}`, '1.5 h Dice Booster', '1.5 h Dice Booster'],
  [skuOf(SkuId.SHINY_CARD, { topCard: { count: 2 } }), 'Rewards/200110', '2', '2 Shiny Cards'],
  [skuOf(SkuId.MINI_GAME, { type: 'WILD_CARD' }), 'Rewards/200132-wild', '', 'Wild Card Game'],
  [skuOf('constructor'), 'Rewards/constructor', 'Surprise', 'Surprise'],
])('%j shows %s, "%s" and "%s"', async (sku, icon, caption, description) => {
  const { session } = await play();
  const icons = await iconsOf(session, sku);
  const seen = [icons[0], rewards.rewardCaption(session, sku), rewards.rewardDescription(session, sku), icons.at(-1)];
  expect(seen).toEqual([icon, caption, description, 'ui/gift']);
});

test('tiles shorten long amounts', async () => {
  const { session, screen } = await play();
  const tiles = await rewards.showRewards(
    session,
    screen,
    [950_000, 1_200_000, 120_500_000].map((amount) => skuOf(SkuId.COINS, amount)),
  );
  expect(tiles.map(({ caption }) => caption?.text)).toEqual(['950,000', '1.2M', '120.5M']);
});

test("a feature's own icons and texts come first, for the ids that their keys cover", async () => {
  const { session } = await play();
  const items = [
    { name: 'skuIcon_200132-*', kind: 'IMAGE', data: '/any.png' },
    { name: 'skuIcon_200132-GOLD', kind: 'IMAGE', data: '/gold.png' },
    { name: 'skuText_200132-*', kind: 'TEXT', data: 'A game' },
  ] as const;
  const [asset, gold] = [new DynamicAsset({ id: 'event', items: [...items] }), skuOf(SkuId.MINI_GAME, { subSkuId: '200132-gold' })];
  expect([(await iconsOf(session, gold, asset))[0], rewards.rewardDescription(session, gold, asset)]).toEqual(['/gold.png', 'A game']);
  expect(covers('skuIcon_200132-*', skuOf(SkuId.MINI_GAME))).toBe(false);
});

test.each([
  ['names their sorts and leaves one out', [{ subSkuId: 'b', percent: 40 }], [10, 40]],
  ['only keeps their order', [{ percent: 30 }, { percent: 40 }], [30, 40]],
])('bet boosters are shown with their own newest data from an inventory that %s', async (_, newest, percents) => {
  const { session, server, screen } = await play();
  server.answer('items/decorate', () => ({ items: newest.map((data) => skuOf(SkuId.BET_BOOSTER, data)) }));
  const boosters = ['a', 'b'].map((subSkuId) => skuOf(SkuId.BET_BOOSTER, { subSkuId, percent: 10 }));
  const tiles = await rewards.showRewards(session, screen, boosters);
  expect(tiles.map(({ caption }) => caption?.text)).toEqual(percents.map((percent) => `+${percent}% Bet Booster`));
});

test('what follows a reward is done for every kind, inside bundles too, even when one fails', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { session, screen } = await play();
  const heard: unknown[] = [];
  answer(rewards.PachinkoRewards, { open: (_, board) => void heard.push(board) })(session);
  session.on(rewards.PachinkoRewards.received, ({ boardId }) => heard.push(boardId));
  rewards.rewardKind('77', { process: () => Promise.reject(new Error('broken')) })(session);
  const boards = [skuOf(SkuId.PACHINKO, { boardId: 3, openImmediately: true }), skuOf(SkuId.PACHINKO, { boardId: 4 })];
  await rewards.collectRewards(session, screen, async () => [skuOf(77), skuOf(SkuId.STARTER_KIT, { rewards: boards })]);
  expect([heard, errors.mock.calls.length]).toEqual([['{"boardId":3}', 4], 1]);
  errors.mockRestore();
});

test.each(['a screen', 'a covered screen', 'a popup'])('what is paid while %s closes has its effect all the same', async (where) => {
  const { session, server, screen, tap } = await play();
  server.change((player) => grant(player, [item(SkuId.GEMS, 5)]));
  const prize = [skuOf(SkuId.PACHINKO, { boardId: 3, openImmediately: true }), skuOf(SkuId.GEMS, 5)];
  let pay = () => {};
  const collect = () => new Promise<Sku[]>((done) => (pay = () => done(prize)));
  const me = session.child();
  const opened = new Promise((open) => answer(rewards.PachinkoRewards, { open: (_, board) => open(board) })(session));
  const collecting =
    where === 'a popup'
      ? showWinningPopup(me, { skuLayout: prize, collectBtn: { clicked: collect } })
      : where === 'a screen'
        ? rewards.collectRewards(me, screen, collect)
        : rewards.collectRewards(me, screen, collect, {});
  if (where === 'a popup') await tap('okBtn');
  me.end();
  pay();
  await expect(collecting).rejects.toThrow(Ended);
  expect(await opened).toBe('{"boardId":3}');
  await expect.poll(() => session.get(secondCurrencies).getCurrencyBalance('GEMS')).toBe(5);
});

test('a reward flies from where it was tapped, though its row goes as soon as it is collected', async () => {
  const { session, screen } = await play();
  const { flights } = session.get(Screen);
  const [row, counter] = [0, 1].map((i) => Object.assign(new SceneNode(screen.game), { x: 300 + 200 * i, y: 200, width: 40, height: 40 }));
  for (const node of [row!, counter!]) screen.add(node);
  offer(session, Purse, counter!);
  const [place, starts, add] = [middleIn(flights, row!), [] as object[], flights.add.bind(flights)];
  flights.add = (flying) => (starts.push({ x: flying.x, y: flying.y }), add(flying));
  await rewards.collectRewards(session, row!, async () => (row!.dispose(), [skuOf(77)]));
  expect(starts.at(-1)).toEqual(place);
});

test('of several filters for an id the last decides', async () => {
  const { session } = await play();
  const judges = [
    ['a', false],
    ['a', true],
    ['b', false],
  ] as const;
  for (const [id, allows] of judges) rewards.rewardFilter({ canExecute: (skuId) => skuId === id, filter: async () => allows })(session);
  expect(await rewards.getAllowedSkuIds(session, ['c', 'a', 'b', 'c'])).toEqual(['c', 'a']);
});
