/*
 * Checks that the end of a first bubble doesn't hide a second one that has replaced it. One person
 * is built in a started game, then fake time moves on in steps and the visible picture is read
 * after each.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { loadPictures, picturesIn } from '../../../../framework/views/pictures.testkit.ts';
import { Random } from '../../../../runtime/random.ts';
import { hall } from '../model/floor.ts';
import { nobody } from '../model/room.ts';
import { buildPerson, CharacterPresenter, spotOn } from './character.ts';

afterEach(() => void vi.useRealTimers());

test('the second picture over somebody’s head stays for its whole time, whenever that of the first is over', async () => {
  const { session, screen } = await startGame([], new GameServer());
  loadPictures(session);
  const spot = spotOn(screen);
  const view = await buildPerson(session, spot, 1);
  const ann = new CharacterPresenter(session, spot, view, { ...nobody, userId: 'ann', position: hall[0]! }, new Random(1), screen);
  // Faked only after the game and the person are built, so that start-up runs on real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const shownAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return view.bubble.visible ? picturesIn(view.bubble) : 'nothing';
  };

  // Not awaited, because the promise can't settle before the fake time moves.
  void ann.showBubble('emoji/wink', 4000);
  expect(await shownAfter(3000)).toEqual(['emoji/wink']);
  void ann.showBubble('emoji/heart', 4000);
  // This is 6900 ms in: the first bubble would have ended at 4000, the second ends at 3000 + 4000
  // = 7000.
  expect(await shownAfter(3900)).toEqual(['emoji/heart']);
  expect(await shownAfter(200)).toBe('nothing');
});
