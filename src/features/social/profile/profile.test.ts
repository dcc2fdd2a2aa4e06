import { expect, test } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { provide } from '../../../runtime/inject.ts';
import { EMPTY_AVATAR, EMPTY_AVATARS, NO_CHANGE, Profile, WITH_ERROR } from './api.ts';
import { profileModule } from './module.ts';
import { isValidName, tidied } from './name.ts';
import { profileStandIn } from './stand-in.ts';

const user = (userId: string, iconIdx: string | null, socialPhotoUrl: string | null) => ({ userId, iconIdx, socialPhotoUrl });

test('pictures come in the order in which they were asked for, also without a profile', async () => {
  const { session } = await startGame([profileModule], new GameServer(profileStandIn));
  // This provider answers no for each feature and segment. The lists of pictures must still come,
  // while the three requests at the end of the test give their fallback answers.
  session.scope.add(provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => false, isSegmentIdEnabled: () => false })));
  // One case each: a chosen picture beats the photo, an empty choice falls back to the photo,
  // neither gives an empty address, and a choice that has no picture gives null even though there
  // is a photo.
  const users = [user('a', '2', 'photo'), user('b', '', 'photo'), user('c', '', ''), user('d', '999', 'photo')];
  expect(await session.ask(Profile.getUsersAvatarList, users)).toEqual({
    userProfiles: [
      { userId: 'a', avatarUrl: '/server/avatars/2.png' },
      { userId: 'b', avatarUrl: 'photo' },
      { userId: 'c', avatarUrl: '' },
      { userId: 'd', avatarUrl: null },
    ],
  });
  expect([await session.ask(Profile.getUsersAvatarList, []), await session.ask(Profile.getUserAvatar, null)]).toEqual([
    EMPTY_AVATARS,
    EMPTY_AVATAR,
  ]);
  // The awaits inside the array run one after another, so the requests never overlap.
  expect([
    await session.ask(Profile.open, { openingMode: 'FORCE_OPEN' }),
    await session.ask(Profile.info),
    await session.ask(Profile.setCharacter, { iconIdx: '1' }),
  ]).toEqual(['UNKNOWN', WITH_ERROR, NO_CHANGE]);
});

test('where the chosen pictures do not come, photos and names are still there', async () => {
  const server = new GameServer(profileStandIn);
  server.answer('assets', () => Promise.reject(new Error('The server is down')));
  const { session } = await startGame([profileModule], server);
  const { userProfiles } = await session.ask(Profile.getUsersAvatarList, [user('a', '2', 'photo'), user('b', '', 'photo')]);
  // The first user has chosen a picture, so its failure gives null and not the photo; the second
  // has chosen none and is not touched by the failure.
  expect(userProfiles.map(({ avatarUrl }) => avatarUrl)).toEqual([null, 'photo']);
  // The choice is still saved. `modelOf` turns the missing picture into an empty text, which is
  // why this is '' and not null.
  expect(await session.ask(Profile.setCharacter, { iconIdx: '2' })).toMatchObject({
    name: server.change(({ name }) => name),
    avatarUrl: '',
  });
});

test('a name with forbidden signs is explained, a good one is saved with the picture', async () => {
  const server = new GameServer(profileStandIn);
  const game = await startGame([profileModule], server);
  // Not awaited here, since the answer comes when the popup closes; waiting now would stop the
  // test before it could type.
  const opened = game.session.ask(Profile.open, { openingMode: 'FORCE_OPEN' });
  const name = (await game.see('nameField')) as unknown as { text: string; changed: { emit(text: string): void } };
  // The text is set before the signal goes out, so a listener that reads the field sees the same
  // value as the one it is handed.
  const type = (text: string) => name.changed.emit((name.text = text));
  await game.tap('faceBtn', 2);
  type('<b>Ann</b>');
  await game.tap('okBtn');
  await expect.poll(async () => (await game.see('ruleTxt')).text).toBe('profile_edit_rule');
  // Spaces at the ends go and the three in the middle become one, so `Captain Ann` is what gets
  // saved.
  type(' Captain   Ann ');
  await game.tap('okBtn');
  expect([await opened, await game.session.ask(Profile.info)]).toEqual([
    'CLOSED',
    { name: 'Captain Ann', iconIdx: '2', avatarUrl: '/server/avatars/2.png' },
  ]);
});

// Two letters are enough and one is not; nineteen are too many. The escaped cases look harmless on
// the screen: U+202E turns the direction of writing, U+3164 is a letter that shows as blank, and
// nine U+0323 pile marks onto one letter.
test.each([
  { name: 'Zoë O’Neill-Smith', isValid: true },
  { name: '王芳', isValid: true },
  { name: 'A', isValid: false },
  { name: '<picture=ui/coin>', isValid: false },
  { name: 'Ann\u202Eelgnud', isValid: false },
  { name: 'x'.repeat(19), isValid: false },
  { name: 'An\u3164n', isValid: false },
  { name: `Ann${'\u0323'.repeat(9)}`, isValid: false },
])('$name: $isValid', ({ name, isValid }) => expect(isValidName(tidied(name))).toBe(isValid));
