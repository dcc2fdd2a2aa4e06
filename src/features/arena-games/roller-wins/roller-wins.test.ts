import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { notificationsQueue } from '../../../lobby/notifications/api.ts';
import { Machines } from '../../../machine/api.ts';
import { ClientMonitoringTarget } from '../../../runtime/analytics/monitoring.ts';
import { LogManager } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { economy } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { gainExperience, type Player } from '../../../stand-in/player.ts';
import { hours } from '../../../stand-in/time.ts';
import { buy } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { getCoinsAmount, postProcess, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { RollerWins } from './api.ts';
import { EMPTY, stepsBefore, tileColour } from './model.ts';
import { rollerWins } from './module.ts';
import drawn from './rink.scene.ts';
import { RollerWinsServer } from './server.ts';
import { boardOf, rollerWinsStandIn } from './stand-in.ts';
import { RollerWinsStorage } from './storage.ts';
import { tilesCount } from './theme.ts';

vi.mock('../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

function newServer(change: (player: Player) => unknown = () => {}): GameServer {
  const server = new GameServer(rollerWinsStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { RollerWins: true });
    change(player);
  });
  return server;
}
const buysThrow = (player: Player) => grant(player, [item(SkuId.ROLLER_WINS_GAME, 1)]);
const coinsOf = (server: GameServer) => server.change(({ coins }) => coins);

test('a throw that is bought is made and paid once, with a new page after each step', async () => {
  for (let round = 0; round < 6; round++) {
    const server = newServer(buysThrow);
    const before = coinsOf(server);
    const { challenge } = await server.ask(RollerWinsServer.getChallenge);
    const challengeId = challenge!.id;

    // The page closes while the dice still roll, and the next one while the prize is shown.
    const thrown = await server.ask(RollerWinsServer.play, { challengeId });
    const second = await startGame([rollerWins], server, drawn);
    second.session.publish(RollerWins.openArena);
    await second.see('sceneWinningPopup@.object#okBtn');
    second.session.end();
    expect(coinsOf(server)).toBe(before);

    const { session, tap } = await startGame([rollerWins], server, drawn);
    session.publish(RollerWins.openArena);
    await tap('sceneWinningPopup@.object#okBtn');
    await expect.poll(() => session.get(wallet).shown).toBe(before + getCoinsAmount(thrown.rewards));
    expect(coinsOf(server)).toBe(before + getCoinsAmount(thrown.rewards));
    session.end();

    await server.ask(RollerWinsServer.collect, { challengeId }); // its answer had got lost
    expect(coinsOf(server)).toBe(before + getCoinsAmount(thrown.rewards));
  }
});

test('throws that were paid for before the start open the rink by themselves, one after the other', async () => {
  const server = newServer((player) => [1, 2].map(() => buysThrow(player)));
  const { session, tap } = await startGame([rollerWins], server, drawn);
  for (let round = 0; round < 2; round++) {
    await tap('rollBtn');
    await tap('sceneWinningPopup@.object#okBtn');
  }
  await expect.poll(() => server.change((player) => boardOf(player))).toBeUndefined();
  session.end();
});

test('the rink closes when its throw turns out to be made and paid on another device', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer(buysThrow);
  const { session, see, settle, tap, tappable } = await startGame([rollerWins], server, drawn);
  await see('rollBtn');
  const { challenge } = await server.ask(RollerWinsServer.getChallenge);
  const asked = { challengeId: challenge!.id };
  await server.ask(RollerWinsServer.play, asked);
  await server.ask(RollerWinsServer.collect, asked);
  await tap('rollBtn');
  await tap('okBtn');
  await settle();
  await expect.poll(() => tappable().filter((name) => name.includes('sceneArena'))).toEqual([]);
  session.end();
  vi.restoreAllMocks();
});

test('a throw that comes while the player is elsewhere opens the rink when they have been told', async () => {
  const server = newServer();
  const { session, settle, tap, tappable } = await startGame([rollerWins], server, drawn);
  await settle();
  server.change(buysThrow);
  await settle();
  expect(tappable().filter((name) => name.includes('sceneArena'))).toEqual([]);
  await postProcess(session, [skuOf(SkuId.ROLLER_WINS_GAME, 1)]);
  await tap('rollBtn');
  await tap('sceneWinningPopup@.object#okBtn');
  session.end();
});

test('whoever leaves a throw that they have bought in the rink is not led back to it', async () => {
  const server = newServer();
  const { session, tap, see, settle, tappable } = await startGame([rollerWins], server, drawn);
  session.publish(RollerWins.openArena);
  await see('maxWinTxt');
  server.change(buysThrow);
  await postProcess(session, [skuOf(SkuId.ROLLER_WINS_GAME, 1)]);
  await expect.poll(() => tappable().some((name) => name.endsWith('rollBtn'))).toBe(true);
  await tap('sceneArena@.object#closeBtn');
  const shown = () => tappable().filter((name) => name.includes('sceneArena'));
  await expect.poll(shown).toEqual([]);
  await settle();
  expect(shown()).toEqual([]);
  session.end();
});

test('a ring of another size than usual shows all of its prizes', async () => {
  const server = newServer();
  const tiles = range(16).map((id) => ({ id, amount: 1000 + id }));
  server.answer('roller-wins/challenge', () => ({ challenge: { id: 'large', endsAt: hours(1), tiles, tilesCount: 16 } }));
  const { session, see } = await startGame([rollerWins], server, drawn);
  session.publish(RollerWins.openArena);
  expect((await see('tileTxt', 15)).text).toBeTruthy();
  session.end();
});

test('a full board grows with the level of its player until the throw is bought, and the rink shows it', async () => {
  const server = newServer((player) => {
    player.level = 19;
    boardOf(player)!.filled = tilesCount;
  });
  const levelUp = (player: Player) => gainExperience(player, economy.pointsIn(player.level));
  const { session, see } = await startGame([rollerWins], server, drawn);
  session.publish(RollerWins.openArena);
  const shown = async () => Number((await see('maxWinTxt')).text.replaceAll(',', ''));
  const before = await shown();
  server.change(levelUp);
  await expect.poll(shown).toBeGreaterThan(1.5 * before);
  const offered = await shown();
  server.change((player) => {
    buysThrow(player);
    for (let i = 0; i < 20; i++) levelUp(player);
  });
  const { challenge } = await server.ask(RollerWinsServer.getChallenge);
  expect(challenge!.maxWin.maxWinAmount).toBe(offered);
  session.end();
});

test('whoever leaves a full board is asked once more, and one that still fills closes at once', async () => {
  for (const filled of [4, tilesCount]) {
    const server = newServer((player) => Object.assign(boardOf(player)!, { filled }));
    const { session, tap, see, settle, tappable } = await startGame([rollerWins], server, drawn);
    session.publish(RollerWins.openArena);
    await see('maxWinTxt');
    await settle();
    if (filled === tilesCount) await expect.poll(() => tappable().some((name) => name.endsWith('sceneArena@.object#buyBtn'))).toBe(true);
    await tap('sceneArena@.object#closeBtn');
    if (filled === tilesCount) await tap('scenePurchase@.object#closeBtn');
    await expect.poll(() => tappable().filter((name) => name.includes('sceneArena'))).toEqual([]);
    session.end();
  }
});

test('whoever buys the throw from its offer comes to the dice, though the server tells of the purchase before it has returned', async () => {
  const server = newServer((player) => Object.assign(boardOf(player)!, { filled: tilesCount }));
  const { session, tap, see, settle } = await startGame([rollerWins], server, drawn);
  vi.mocked(buy).mockImplementation(async (host) => {
    server.change(buysThrow);
    await host.wait(settle());
    return { outcome: 'delivered', status: 'COMPLETED', transactionId: '', rewards: [] };
  });
  const notices = session.get(notificationsQueue);
  session.on(notices.newNotificationAdded, () => notices.cancelAll());
  notices.cancelAll();
  await tap('scenePurchase@.object#buyBtn');
  await tap('rollBtn');
  await expect.poll(async () => (await see('diceTxt')).text).toMatch(/^[1-6] \+ [1-6]$/);
  await tap('sceneWinningPopup@.object#okBtn');
  expect(server.calls).toContain('roller-wins/play');
  session.end();
});

test('a throw is paid for before it is made, and stays when the time runs out meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const server = newServer((player) => Object.assign(boardOf(player)!, { filled: tilesCount }));
  const { challenge } = await server.ask(RollerWinsServer.getChallenge);
  const asked = { challengeId: challenge!.id };
  await expect(server.ask(RollerWinsServer.play, asked)).rejects.toThrow(/not bought/);
  vi.setSystemTime(Date.now() + hours(25));
  server.change(buysThrow); // the store had asked for the money before that
  await expect(server.ask(RollerWinsServer.play, asked)).resolves.toBeTruthy();
  vi.useRealTimers();
});

test('a spin behind an arena whose time is over is reported once', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const told: string[] = [];
  const target = new ClientMonitoringTarget();
  target.setAnalytics({ logEvent: (_: string, { message }: { message: string }) => void told.push(message) } as never);
  const stop = LogManager.DEFAULT.addTarget('ERROR', 'FATAL', target);
  const server = newServer();
  const { session, see } = await startGame([rollerWins], server, drawn);
  session.publish(RollerWins.openArena);
  await see('maxWinTxt');
  server.change((player) => Object.assign(boardOf(player)!, { startsAt: Date.now() - hours(24) + 1500 }));
  server.spin(); // tells the arena
  await see('sceneTimesUp.object#okBtn');
  for (let i = 0; i < 2; i++) session.publish(Machines.spinStarted, { machine: 1, bet: 1 });
  await expect.poll(() => told.filter((line) => line.includes('log sending response')).length).toBe(1);
  expect(told.at(-1)).toMatch(
    /^Slot spinned while expired challenge shown\. Is purchased: false, purchase in progress: false, log sending/,
  );
  stop.dispose();
  errors.mockRestore();
});

test('the storage tells why the challenge has changed', () => {
  const [store, told] = [new RollerWinsStorage(), [] as string[]];
  store.updated.add((reason) => void told.push(`${reason} ${store.model.id}${store.model.isExpired ? ' expired' : ''}`));
  const challenge = { ...EMPTY, id: 'a' };
  store.update(challenge, 'PROGRESSED');
  store.update(challenge, 'PROGRESSED');
  store.expire();
  store.complete();
  expect(told).toEqual(['PROGRESSED a', 'EXPIRED a expired', 'COMPLETED ']);
});

test('tiles take turns in colour, and a long way goes round the ring', () => {
  expect([0, 1, 2, 3, 4].map(tileColour)).toEqual(['BLUE', 'GREEN', 'BLUE', 'PURPLE', 'BLUE']);
  expect([stepsBefore(1, 12), stepsBefore(5, 3)]).toEqual([[], [0, 1, 2, 0]]);
});
