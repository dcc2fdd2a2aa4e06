/*
 * Tells the characters controller three things about one user while the pictures of the first are
 * still loading. One figure must come out of it, drawn as the character named last.
 */
import { expect, test, vi } from 'vitest';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IUIFactory } from '../../../framework/views/view.ts';
import { Random } from '../../../runtime/random.ts';
import { Signal } from '../../../runtime/signal.ts';
import { SocialLiftCharactersController } from './characters.ts';
import { apply, type RoomNews, SocialLiftRoomModel } from './model/room.ts';
import { spotOn } from './people/character.ts';
import type { SocialLiftService } from './service.ts';

test('somebody of whom the server tells again while their pictures come stands there once, as who they are now', async () => {
  const { session, screen } = await startGame([], new GameServer());
  // Remembers from which scene each root was made, so that the end of the test can tell which
  // character stands there.
  const scenes = new Map<SceneNode | undefined, string>();
  const factory = session.get(IUIFactory);
  // Taken before the spy is set, so that the mock calls the real function and not itself.
  const { create } = factory;
  vi.spyOn(factory, 'create').mockImplementation(async (view) => {
    const root = await create(view);
    scenes.set(root, view.path);
    return root;
  });
  const roomModel = new SocialLiftRoomModel('me', new Random(1));
  const people = spotOn(screen);
  // Only `roomModel` is given, as nothing else of the service is used on the way that somebody
  // else's news takes.
  const controller = new SocialLiftCharactersController(session, { roomModel } as SocialLiftService, {
    people,
    names: spotOn(screen),
    cellClicked: new Signal(),
    showTapingPointer() {},
    showText() {},
  });
  // Each piece of news gets a turn one above the present state, and the controller is handed the
  // model as it is right after that news.
  const hear = (news: RoomNews) => {
    roomModel.state = apply(roomModel.state, { ...news, turn: roomModel.state.turn + 1 });
    return controller.moveOrAddCharacter(roomModel.userWith('ann')!);
  };

  // Each call runs up to its first wait before the next begins. So the first starts to load the
  // character that was known before the profile came, and the other two find it still loading.
  await Promise.all([
    hear({ is: 'moved', userId: 'ann', position: { type: 'HALL', id: 1 } }),
    hear({ is: 'profile', userId: 'ann', characterType: 3, avatarUrl: '', userName: 'Ann' }),
    hear({ is: 'moved', userId: 'ann', position: { type: 'HALL', id: 2 } }),
  ]);
  // A list with exactly one path proves both things: no second figure, and the scene of character
  // 3.
  expect(people.children.map(({ children: [person] }) => scenes.get(person))).toEqual(['SocialLiftCharacters/scenePerson3.object']);
});
