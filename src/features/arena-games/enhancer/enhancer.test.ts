import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { days } from '../../../runtime/durations.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { BundlesServer } from '../../../store/bundles/api.ts';
import { bundlesStandIn } from '../../../store/bundles/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { missionsItems } from '../../progression/missions-center/api.ts';
import { EnhancerMiniGame } from './api.ts';
import scenes from './enhancer.scene.ts';
import { enhancer } from './module.ts';
import { EnhancerServer } from './server.ts';
import { enhancerStandIn } from './stand-in.ts';
import { activateFreeChest, enhancerState } from './state.ts';

function newServer(): GameServer {
  const server = new GameServer(enhancerStandIn, bundlesStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => (player.level = 20));
  return server;
}

test('one chest a day is free, is paid once, and others are told what was in it', async () => {
  const server = newServer();
  const { session } = await startGame([enhancer], server);
  const told: { grade: number; coins: number }[] = [];
  session.on(EnhancerMiniGame.stateChanged, ({ grade, rewards }) => void told.push({ grade, coins: rewards[0]?.skuData.amount ?? 0 }));
  await session.ask(enhancerState);
  const before = server.change(({ coins }) => coins);
  expect(await session.ask(activateFreeChest)).toBeDefined();
  await expect(session.ask(activateFreeChest)).rejects.toThrow('has to rest');
  await expect.poll(() => told.at(-1)?.grade).toBe(session.get(enhancerState).value!.openedChest!.grade);
  expect(server.change(({ coins }) => coins) - before).toBe(told.at(-1)!.coins);
});

test('a change whose chest is hard to read holds up no other, and an activation without an answer changes nothing', async () => {
  const server = newServer();
  const { session } = await startGame([enhancer], server);
  const told: number[] = [];
  session.on(EnhancerMiniGame.stateChanged, ({ grade }) => void told.push(grade));
  const state = session.get(enhancerState);
  const known = await session.ask(enhancerState);
  server.answer(BundlesServer.decorated.path, () => new Promise(() => {}));
  for (const grade of [3, 0])
    state.set({ ...known!, openedChest: grade ? { id: 'x', grade, bundleId: `enhanced-chest-${grade}` } : undefined });
  await expect.poll(() => told.slice(-2)).toEqual([0, 0]);

  server.answer(EnhancerServer.activateFreeChest.path, () => undefined);
  const [before, length] = [state.value, told.length];
  expect([await session.ask(activateFreeChest), state.value === before, told.length === length]).toEqual([undefined, true, true]);
});

test.each([{ chest: 'free chest' }, { chest: 'chest of a grade that only the server knows', grade: 9 }])(
  'the $chest is forged and opened, and its coins arrive once',
  async ({ grade }) => {
    for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
    const server = newServer();
    const send = server.send.bind(server);
    const regrade = (name: string, value: unknown) => (name === 'openedChest' && grade ? { ...(value as object), grade } : value);
    server.send = async (call) => JSON.parse(JSON.stringify(await send(call)), regrade);
    const { session, tap } = await startGame([enhancer], server, scenes);
    const visit = session.ask(EnhancerMiniGame.openWithParams, { opensFreeChest: true });
    await tap('okBtn');
    await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
    await tap('sceneEnhancer@.object#closeBtn');
    expect(await visit).toEqual({ openedChests: 1 });
  },
);

test('the mission leads to the dragon also while the chest rests, and calls for the player when the next one is free', async () => {
  const server = newServer();
  const { session } = await startGame([enhancer], server);
  await session.ask(enhancerState);
  const calls = () => session.get(missionsItems).all.map(({ isReady }) => isReady);
  const seen = [calls()];
  await session.ask(activateFreeChest);
  seen.push(calls());
  server.skip(days(1));
  await expect.poll(calls).toEqual([true]);
  expect(seen).toEqual([[true], [false]]);
});
