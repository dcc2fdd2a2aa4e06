import { expect, test } from 'vitest';
import { SceneNode } from '../../../../engine/nodes/node.ts';
import { startModule } from '../../../../framework/feature.ts';
import { offer } from '../../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { Machines, MachineRightSlot } from '../../../../machine/api.ts';
import { answer } from '../../../../runtime/bus.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { wallet } from '../../../../runtime/wallet.ts';
import { usualBet } from '../../../../stand-in/economy.ts';
import { item } from '../../../../stand-in/inventory.ts';
import { holdBonus, userBonusStandIn } from '../../../../store/user-bonuses/stand-in.ts';
import { regaliaModule } from './module.ts';
import { buildProgress } from './progress.ts';
import { ProgressiveJackpot } from './progressive-jackpot.ts';
import { RegaliaServer } from './server.ts';
import { findRegalia, regaliaStandIn } from './stand-in.ts';

const entry = (index: number, currentItemsCount = 0) => ({ index, amount: 100, currentItemsCount, maxItemsCount: 10 });

async function panel(items = [entry(1, 8)]) {
  const log: string[] = [];
  const server = new GameServer(userBonusStandIn);
  const { session } = await startGame([], server);
  const progress = buildProgress({ jackpots: items }, {});
  const view = {
    updateJackpotProgress: (type: number, count: number) => void log.push(`${type} has ${count}`),
    updateJackpotAmount: async (type: number, from: number, to: number) => void log.push(`${type} from ${from} to ${to}`),
    getProgressItemWorldPosition: () => ({ x: 0, y: 0 }),
    getProgressItemWidth: () => 10,
  };
  return { server, log, progress, jackpot: new ProgressiveJackpot(session, view, progress, async () => undefined) };
}

test('jackpots come in their order, and a list that cannot be right counts as none', () => {
  expect(buildProgress({ jackpots: [2, 0, 1].map((index) => entry(index)) }, 7).jackpots.map(({ jackpotType }) => jackpotType)).toEqual([
    0, 1, 2,
  ]);
  expect(buildProgress({ jackpots: [entry(1), entry(1)] }, 7).jackpots).toEqual([]);
});

test('items beyond the last place are not counted, and amounts only grow', async () => {
  const { log, progress, jackpot } = await panel();
  await jackpot.showItemFlyingAnimAndUpdateProgress(
    { jackpotType: 1, itemsAmount: 5 },
    { winItemViewTag: '', winItemStartWorldPosition: { x: 0, y: 0 } },
  );
  for (const amount of [100, 250, 200]) await jackpot.updateJackpotAmount({ jackpotType: 1, amount });
  expect([progress.jackpots[0]!.currentItemsCount, progress.jackpots[0]!.coinsAmount, log]).toEqual([10, 250, ['1 from 100 to 250']]);
});

test('a jackpot is collected as long as the server holds it', async () => {
  const { jackpot, server } = await panel();
  const won = server.change((player) => holdBonus(player, 'PROGRESSIVE_JACKPOT', [item(SkuId.COINS, 500)]));
  const collect = async (...ids: string[]) => jackpot.collectProgressiveJackpot(ids);
  expect([await collect(won), await collect(), await collect('gone')]).toEqual([true, false, false]);
});

test.each([1, 110])('at level %i, no jackpot is less than what a spin costs', async (level) => {
  const server = new GameServer(regaliaStandIn);
  const bet = server.change((player) => usualBet(Object.assign(player, { level })));
  const { jackpots } = await server.ask(RegaliaServer.progress, { machineId: 7 });
  expect(jackpots.filter(({ amount }) => amount < bet)).toEqual([]);
});

async function visit(server: GameServer) {
  const game = await startGame([], server);
  answer(Machines, {
    current: () => ({ machine: 7, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 }),
  })(game.session);
  offer(game.session, MachineRightSlot, game.screen);
  game.leaveLobby();
  await startModule(game.session, regaliaModule);
  await game.see('shelves');
  return game;
}

test('a full shelf pays once; what was left by a closed page is paid on the next visit', async () => {
  const server = new GameServer(regaliaStandIn, userBonusStandIn);
  const won = server.change((player) => (findRegalia(player, 7, 0, 3), usualBet(player)));
  const { session } = await visit(server);
  await expect.poll(() => session.get(wallet).shown).toBe(1_000_000 + won);
  session.end();
  await visit(server);
  expect(server.change((player) => player.coins)).toBe(1_000_000 + won);
});

test('on a shelf that is longer than the cabinet, items share their places, and the full one pays', async () => {
  const server = new GameServer(regaliaStandIn, userBonusStandIn);
  const long = { index: 0, amount: 100, currentItemsCount: 7, maxItemsCount: 10 };
  server.answer(RegaliaServer.progress.path, () => ({ jackpots: [long] }));
  const { session, screen } = await visit(server);
  const lying = () => screen.all(SceneNode).filter(({ id, visible }) => id === 'lying' && visible).length;
  const before = lying();
  const won = server.change((player) => (findRegalia(player, 7, 0, 3), usualBet(player)));
  await expect.poll(() => session.get(wallet).shown).toBe(1_000_000 + won);
  expect(before).toBe(3);
});
