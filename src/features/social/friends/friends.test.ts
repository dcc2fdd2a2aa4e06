import { expect, test, vi } from 'vitest';
import { pluginsFor } from '../../../../local/device/plugins.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { socialUserCache } from '../../../net/social.ts';
import { StorageStub } from '../../../runtime/base/storage-stub.ts';
import { provide } from '../../../runtime/inject.ts';
import { friendsCache, getSocialUserAvatar, socialNetworkProfile, updateFriendsCache } from './api.ts';
import { friendsStandIn } from './stand-in.ts';

async function visit(loginMode: (typeof loginModes)[keyof typeof loginModes]) {
  vi.stubGlobal('localStorage', new StorageStub());
  const { facebook } = pluginsFor(
    { market: 'canvas' },
    () => {},
    () => {},
  );
  const api = facebook!.api.bind(facebook);
  // As some versions of the network write it.
  vi.stubGlobal('facebookSdk', {
    ...facebook,
    api: async (...asked: Parameters<typeof api>) => ({ ...((await api(...asked)) as object), gender: 'female' }),
  });
  const { session } = await startGame([], new GameServer(friendsStandIn));
  session.scope.add(provide(IGameSession, () => ({ loginMode }) as IGameSession));
  await updateFriendsCache(session);
  return session;
}

test("a guest's friends are those whom they have invited, and nobody knows their name", async () => {
  const session = await visit(loginModes.WEB_GUEST);
  expect([session.get(friendsCache).value.length, session.get(socialNetworkProfile).firstName]).toEqual([9, null]);
});

test("with a social network its friends come too, with the player's own name and picture", async () => {
  const session = await visit(loginModes.FACEBOOK);
  const { id, firstName, friendsInAppCount, avatarUrl } = session.get(socialUserCache).value;
  const friend = session.get(friendsCache).value.find(({ snId }) => snId)!;
  expect([firstName, friendsInAppCount, getSocialUserAvatar(session, id)]).toEqual(['Ann', 14, avatarUrl]);
  expect(getSocialUserAvatar(session, friend.snId)).toBe(friend.avatarUrl);
  expect(getSocialUserAvatar(session, '../me')).toMatch(/%2Fme\/picture$/);
});
