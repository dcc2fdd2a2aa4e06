import { expect, test, vi } from 'vitest';
import { offer } from '../../../framework/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { BarRightOutlet } from '../../../lobby/api.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { CoinJar } from './api.ts';
import { coinJar } from './module.ts';
import { jarStandIn } from './stand-in.ts';

async function play() {
  const server = new GameServer(jarStandIn);
  const game = await startGame([coinJar], server);
  offer(game.session, BarRightOutlet, game.screen);
  const emptied: number[] = [];
  game.session.on(CoinJar.emptied, ({ coins }) => emptied.push(coins));
  return { ...game, server, emptied };
}

test('the player empties the jar from the lobby', async () => {
  const { session, see, tap, emptied } = await play();
  expect((await see('badge')).state).toBe('filling');
  expect((await see('timeTxt')).text).toMatch(/^00:(45:00|44:59)$/);

  await tap('badgeBtn');
  expect([(await see('jar')).state, (await see('coinsTxt')).text]).toEqual(['filling', '250']);
  await tap('takeBtn');
  await expect.poll(async () => (await see('badge')).state).toBe('empty');
  expect([emptied, session.get(wallet).status.balance]).toEqual([[250], 1_000_250]);
});

const oops = 'sceneGeneralErrorPopup@.object#closeBtn';
test.each<[string, string[], (() => unknown) | undefined, number, number[]]>([
  ['taking', ['takeBtn'], undefined, 250, [250]],
  ['closing', ['closeBtn'], undefined, 0, []],
  ['a server that fails', ['takeBtn', oops], () => Promise.reject(new Error('down')), 0, []],
  ['an answer that makes no sense', ['takeBtn', oops], () => ({ coins: 'many' }), 0, []],
])('another module that opens the jar hears of %s', async (_, taps, instead, coins, events) => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { session, tap, server, emptied } = await play();
  if (instead) server.answer('jar/empty', instead);
  const answer = session.ask(CoinJar.open);
  for (const button of taps) await tap(button);
  expect([await answer, emptied, errors.mock.calls.length]).toEqual([{ coins }, events, instead ? 1 : 0]);
  errors.mockRestore();
});

test('coins taken out arrive even if the player leaves the lobby meanwhile', async () => {
  const { tap, leaveLobby, server, emptied } = await play();
  await tap('badgeBtn');
  await tap('takeBtn');
  await expect.poll(() => server.calls.at(-1)).toBe('jar/empty');
  leaveLobby();
  await expect.poll(() => emptied).toEqual([250]);
});
