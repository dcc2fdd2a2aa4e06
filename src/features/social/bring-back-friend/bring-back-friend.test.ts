import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { returnAfter } from '../../../offers/dormants/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { BringBackFriend, statusOf } from './api.ts';
import { buildDormantProgress, buildInviteLink, noProgress } from './model.ts';
import { bringBackFriendModule } from './module.ts';
import { BringBackFriendServer } from './server.ts';
import { bringBackFriendStandIn, returnOf } from './stand-in.ts';

test('an invitation is part of the address, whatever that holds already', () => {
  expect(buildInviteLink('https://to.example/', 'a b')).toBe('https://to.example/?invite=a%20b');
  expect(buildInviteLink('https://to.example/?from=1', 'ab')).toBe('https://to.example/?from=1&invite=ab');
});

test('only what makes sense counts as progress, and only exact words as a status', () => {
  const made = (progress: number, goal: number) => buildDormantProgress({ progress, goal, possibleRewards: [] });
  expect([made(0, 0), made(-1, 5), buildDormantProgress(undefined)]).toEqual([noProgress, noProgress, noProgress]);
  expect(made(0, 5)).toEqual({ currentProgress: 0, progressGoal: 5, rewards: [] });
  expect(['Inviter', 'inviter', 'INVITEE', ''].map(statusOf)).toEqual(['Inviter', 'Unknown', 'Invitee', 'Unknown']);
});

const codeOf = (work: Promise<unknown>) =>
  work.then(
    () => 'fine',
    ({ code }: { code: number }) => code,
  );

test('who comes back by a link and plays is paid once, and so is their friend; others are not', async () => {
  const ann = new GameServer(bringBackFriendStandIn);
  const [bo, cy] = [new GameServer(ann), new GameServer(ann)];
  bo.change((player) => returnAfter(player, days(30)));
  const { inviteCode } = await ann.ask(BringBackFriendServer.invitation);
  await bo.ask(BringBackFriendServer.accept, { inviteCode });
  expect(await codeOf(cy.ask(BringBackFriendServer.accept, { inviteCode }))).toBe(409);
  const hers = { userId: String(bo.row.id) };
  expect(await codeOf(ann.ask(BringBackFriendServer.collect, hers))).toBe(409);
  for (let spin = 0; spin < 100; spin++) bo.spin();
  const coins = (server: GameServer) => server.change((player) => player.coins);
  for (const [server, what] of [
    [ann, hers],
    [bo, { userId: '' }],
  ] as const) {
    const before = coins(server);
    await server.ask(BringBackFriendServer.collect, what);
    const paid = coins(server) - before;
    await server.ask(BringBackFriendServer.collect, what);
    expect([paid > 0, coins(server) - before]).toEqual([true, paid]);
  }
});

test('the player sees the side that is theirs', async () => {
  const server = new GameServer(bringBackFriendStandIn);
  const { session, see, back } = await startGame([bringBackFriendModule], server);
  const closed = session.ask(BringBackFriend.open);
  await see('dormantFriends');
  await back();
  await closed;
  server.change((player) => void (returnOf(player).by = player.id + 1));
  server.answer(BringBackFriendServer.progress.path, () => ({ progress: 3, goal: 100, possibleRewards: [] }));
  void session.ask(BringBackFriend.open);
  expect((await see('returnedTxt')).text).toBe('3 / 100');
});
