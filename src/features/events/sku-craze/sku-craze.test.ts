import { expect, test } from 'vitest';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { Machines, MachineRightSlot } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { Refused } from '../../../runtime/server.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { skuCraze } from './module.ts';
import { SkuCrazeSpin } from './server.ts';
import { skuCrazeStandIn } from './stand-in.ts';

// A spin without its list of positions, and be it empty, is refused.
test.skipIf(isStranger('terse')).for([{ has: 'the letters' }, { has: 'no picture for them' }])(
  'the feature greets once, and a spin that has found enough letters pays when the reels have stopped: the server has $has',
  async ({ has }) => {
    const server = new GameServer(skuCrazeStandIn);
    server.change((player) => switchFor(player, { skuCraze: true }));
    if (has !== 'the letters') server.answer('assets', () => Promise.reject(new Refused('assets', 404, 1)));
    const game = await startGame([skuCraze], server);
    const current = { machine: 573, totalBet: 2000, baseTotalBet: 2000, betIndex: 0, totalBets: [2000], maxTotalBet: 2000 };
    answer(Machines, { current: () => current })(game.session);
    game.leaveLobby();
    await game.tap('playBtn');

    const spins: { isWon: boolean; gifts: number }[] = [];
    game.session.on(SkuCrazeSpin, ({ spin, rewards }) => void spins.push({ isWon: spin!.WithReward, gifts: rewards.length }));
    game.session.publish(Machines.spinStarted, { machine: 573, bet: 2000 });
    server.spin({ machine: 573, bet: 500, icons: Array<number>(15).fill(3) });
    for (let i = 0; i < 20; i++) server.spin({ machine: 573, bet: 20_000, icons: Array<number>(15).fill(3) });
    await expect.poll(() => spins.length).toBe(20);
    expect(spins.every(({ isWon, gifts }) => gifts === Number(isWon))).toBe(true);
    game.session.publish(Machines.spinEnded, { machine: 573 });
    expect((await game.see('sceneWinningPopup@.object#titleTxt')).text).toBe('skuCraze_won');
  },
);

test('small bets hardly ever find presents that are worth large ones', () => {
  const server = new GameServer(skuCrazeStandIn);
  server.change((player) => {
    player.level = 60;
    switchFor(player, { skuCraze: true });
  });
  const presentsAt = (bet: number) => {
    const before = server.pushes.length;
    for (let i = 0; i < 100; i++) server.spin({ machine: 573, bet, icons: Array<number>(15).fill(3) });
    const told = server.pushes.slice(before).filter(({ type }) => type === SkuCrazeSpin.type);
    return told.filter(({ payload }) => (payload as { rewards: unknown[] }).rewards.length > 0).length;
  };
  const [small, usual] = [presentsAt(1000), presentsAt(150_000)];
  expect(small).toBeLessThan(20);
  expect(usual).toBeGreaterThan(50);
});

test('the lamps follow each message once the reels stand; a server that leaves out a 0 puts them out', async () => {
  const server = new GameServer(skuCrazeStandIn);
  server.change((player) => switchFor(player, { skuCraze: true }));
  const { session, leaveLobby, say, see, screen, tap } = await startGame([skuCraze], server);
  const current = { machine: 573, totalBet: 2000, baseTotalBet: 2000, betIndex: 0, totalBets: [2000], maxTotalBet: 2000 };
  answer(Machines, { current: () => current })(session);
  leaveLobby();
  offer(session, MachineRightSlot, screen);
  await tap('playBtn');
  const hear = (chance: object) =>
    say(SkuCrazeSpin.type, { gameId: 573, spin: { WithReward: false, Guid: 'a', ClientGuid: 'a', Positions: [] }, rewards: [], ...chance });
  const lamp = async () => (await see('probabilityIcon_0')).state;
  hear({ probabilityProgress: 60 });
  const seen = [await lamp()];
  session.publish(Machines.spinStarted, { machine: 573, bet: 2000 });
  hear({});
  seen.push(await lamp());
  session.publish(Machines.spinEnded, { machine: 573 });
  seen.push(await lamp());
  expect(seen).toEqual(['lit', 'lit', 'dark']);
});
