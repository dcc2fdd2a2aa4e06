import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { Lobby } from '../../../lobby/api.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { provide } from '../../../runtime/inject.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { givePackage } from '../../albums/glim-cards/packs.stand-in.ts';
import { Clans } from '../../clans/clans/api.ts';
import { PlayerProfile, type ProfilePage, profilePage } from './api.ts';
import { bringBackFriendStatus } from './bring-back-friend.ts';
import { tierStateOf } from './details-row.ts';
import { tutorialType } from './help.ts';
import { playerProfileModule } from './module.ts';
import scenes from './profile.scene.ts';
import { playerProfileStandIn, stashOf } from './stand-in.ts';
import { countText } from './stash-items.ts';

async function visit() {
  const server = new GameServer(playerProfileStandIn);
  await server.change((player) => void ((player.level = 1234), (stashOf(player).kits = 1)));
  const game = await startGame([playerProfileModule], server, scenes);
  game.session.scope.add(provide(IGameSession, () => ({ loginMode: loginModes.WEB_GUEST, userId: '1' }) as IGameSession));
  await skipTutorial(game.session, tutorialType, 'Local');
  return { ...game, server };
}

test('the page of another feature is made once, anew after it has failed, and leads out to a machine', async () => {
  const { session, tap, see } = await visit();
  const opened: string[] = [];
  let leave = () => {};
  const open = vi
    .fn<ProfilePage['open']>()
    .mockResolvedValueOnce(false)
    .mockImplementation(async (_, __, { navigation }) => {
      opened.push('inbox');
      leave = () => navigation.requestCloseProfile({ machineId: 585 });
      return true;
    });
  profilePage({ type: 'INBOX', caption: 'inbox', icon: '', open })(session);
  answer(Lobby, { launch: (_, { machineId }) => (opened.push(`machine ${machineId}`), { isLaunched: true }) })(session);

  const closed = session.ask(PlayerProfile.openPage, 'INBOX');
  await expect.poll(async () => (await see('failureTxt')).visible).toBe(true);
  await tap('menuBtn', 0);
  expect((await see('levelTxt')).text).toBe('1,234');
  await tap('menuBtn', 1);
  await tap('menuBtn', 0);
  await tap('menuBtn', 1);
  await expect.poll(() => opened).toEqual(['inbox']);
  await tap('menuBtn', 0);
  await expect.poll(async () => (await see('scrollHomeHolder')).visible).toBe(true);
  await tap('menuBtn', 1);
  await tap('menuBtn', 0); // before the first page has made way
  await new Promise((done) => setTimeout(done, 400));
  expect((await see('scrollHomeHolder')).visible).toBe(true);
  leave();
  await closed;
  expect(opened).toEqual(['inbox', 'machine 585']);
});

test('after a visit to the clans the profile asks the server anew', async () => {
  const { session, tap, see, server } = await visit();
  answer(Clans, {
    search: () => server.change((player) => ((player.level = 2000), 'CLOSED' as const)),
  })(session);
  void session.ask(PlayerProfile.openPage, 'HOME');
  await tap('clanBtn');
  await expect.poll(async () => (await see('levelTxt')).text).toBe('2,000');
});

test.each(['arrives', 'gets lost'])('a kit is unpacked once, and its coins arrive, where the answer %s', async (answer) => {
  const { session, tap, see, server } = await visit();
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const told = await send(call);
    if (answer === 'gets lost' && call.path === 'player-profile/stash/open') throw new Unreachable('The answer is lost');
    return told;
  });
  const before = server.change((player) => (givePackage(player, 'BRONZE', 'REWARD'), player.coins));
  void session.ask(PlayerProfile.openPage, 'STASH');
  await tap('stashItemBtn', 0);
  await expect.poll(() => session.get(wallet).status.balance).toBe(before + 20_000 * 1234);
  await expect.poll(async () => (await see('stashTitleTxt')).text).toBe('profile_stash_200360');
});

test("the stash opens also when its pictures don't come", async () => {
  const { session, see, server } = await visit();
  server.answer('assets', () => Promise.reject(new Unreachable('No pictures today')));
  void session.ask(PlayerProfile.openPage, 'STASH');
  expect((await see('stashTitleTxt')).text).toBe(`profile_stash_${SkuId.STARTER_KIT}`);
});

test.each([
  { records: [], status: 'INVITER' },
  { records: ['returned', 'INVITER'], status: 'INVITEE' },
  { records: ['lost'], status: 'INVITER' },
])('$records: $status', ({ records, status }) =>
  expect(bringBackFriendStatus(records.map((status) => ({ data: { status } })))).toBe(status),
);

test('counts and tiers', () => {
  expect([2.499, 3, 0.004].map(countText)).toEqual(['2.5', '3', '0']);
  expect(tierStateOf('ROYAL_DIAMOND')).toBe('RoyalDiamond');
  expect(() => tierStateOf('TIN')).toThrow('status');
});
