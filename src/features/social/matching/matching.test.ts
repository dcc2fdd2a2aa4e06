import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { reader } from '../../../runtime/record.ts';
import { onlyOnce } from '../../../runtime/server/only-once.ts';
import { residents } from '../../../stand-in/residents.ts';
import { days } from '../../../stand-in/time.ts';
import { friendsStandIn } from '../friends/stand-in.ts';
import { InvitationReceived, MatchingSystem } from './api.ts';
import { hasUser, MatchingInvitation, sectionOf, withoutUser } from './model.ts';
import { matchingSystemModule } from './module.ts';
import { MatchingServer, search } from './server.ts';
import { matching, matchingStandIn, partnersOf } from './stand-in.ts';

const featureName = 'PlayTogether';
const person = (id: number, domain = '') => reader(MatchingInvitation)({ userId: id, userName: `P${id}`, domain });

test('people stand in pairs below a title, which goes with the last of them', () => {
  const shape = (section: ReturnType<typeof sectionOf>) => section.data.map(({ is }) => is).join(' ');
  const three = sectionOf(
    'found',
    'FOUND',
    'CANDIDATE',
    [1, 2, 3].map((id) => person(id)),
  );
  const two = withoutUser(three, '2');
  const none = withoutUser(withoutUser(two, '1'), '3');
  expect([shape(three), shape(two), shape(none), hasUser(two, '2'), hasUser(two, '3')]).toEqual([
    'title title friend friend friend empty',
    'title title friend friend',
    '',
    false,
    true,
  ]);
  expect(person(4).domain).toBe('unknown');
});

test('an empty search asks nobody; one of blanks does', async () => {
  const server = new GameServer(friendsStandIn, matchingStandIn);
  const { session } = await startGame([matchingSystemModule], server);
  const empty = await search(session, featureName, '');
  const asked = server.calls.length;
  const blank = await search(session, featureName, '  ');
  expect([empty.data.length, blank.data.length, server.calls.length - asked, asked]).toEqual([0, 20, 1, 0]);
});

test('one player invites another, whose yes reaches the open screen of the first', async () => {
  const server = new GameServer(friendsStandIn, matchingStandIn);
  const other = new GameServer(server);
  const [ann, bo] = [await startGame([matchingSystemModule], server), await startGame([matchingSystemModule], other)];
  const quiet = () => void matching().greeted.push(`${featureName} ${server.row.id}`, `${featureName} ${other.row.id}`);
  server.change(quiet);

  const [waiting, answering] = [ann, bo].map(({ session }) => session.ask(MatchingSystem.open, { featureName }));
  await server.ask(MatchingServer.invite, { featureName, userId: String(other.row.id), domain: 'friend' });
  await bo.tap('acceptBtn', 0); // of those who have invited, who stand above all others
  await expect.poll(async () => (await ann.see('statusTxt')).text).toBe('matching_together');
  await bo.tap('closeBtn');
  await ann.tap('closeBtn');
  expect(await Promise.all([waiting, answering])).toEqual([{ invitationAccepted: false }, { invitationAccepted: true }]);
  expect(server.change((player) => partnersOf(player, featureName))).toEqual([other.row.id]);
});

test('an invitation reaches all who listen for it, and each of them once', async () => {
  const { session, say } = await startGame([], new GameServer());
  const heard: string[] = [];
  for (const name of ['notice', 'arena']) session.on(onlyOnce(InvitationReceived, name), () => void heard.push(name));
  for (let time = 0; time < 2; time++) say(InvitationReceived.type, { userId: 7 }, 'one and the same');
  expect(heard).toEqual(['notice', 'arena']);
});

test('an invitation that has run out says so, and goes', async () => {
  const server = new GameServer(friendsStandIn, matchingStandIn);
  server.change((player) => {
    matching().greeted.push(`${featureName} ${player.id}`);
    matching().invitations.push({ feature: featureName, from: residents[3]!.id, to: player.id, at: Date.now() });
  });
  const { session, tap, see } = await startGame([matchingSystemModule], server);
  const opened = session.ask(MatchingSystem.open, { featureName });
  await see('acceptBtn');
  server.skip(days(2));
  await tap('acceptBtn', 0);
  await expect.poll(async () => (await see('statusTxt')).text).toBe('matching_gone');
  await tap('closeBtn');
  expect(await opened).toEqual({ invitationAccepted: false });
});
