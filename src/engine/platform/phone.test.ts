import { afterEach, expect, test, vi } from 'vitest';
import { Game } from '../game/game.ts';
import { PhonePlatform } from './phone.ts';

afterEach(() => void vi.unstubAllGlobals());

test.each([
  { typed: 'Åsa', maxLength: 10, gives: ['Å', 'Ås', 'Åsa'], why: 'letter by letter' },
  { typed: 'a🍀b', maxLength: 4, gives: ['a', 'a🍀', 'a🍀b'], why: 'an emoji comes whole' },
  { typed: 'a🍀b', maxLength: 2, gives: ['a', 'ab'], why: 'half an emoji would fit, but is no text' },
])('of "$typed" a phone puts $gives into a field for $maxLength: $why', ({ typed, maxLength, gives }) => {
  const page = new EventTarget();
  const canvas = { getContext: () => ({}), addEventListener() {} };
  vi.stubGlobal('document', { createElement: () => canvas });
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const game = new Game();
  new PhonePlatform({ getGameView: () => canvas, setBackButtonCallback() {}, showInput() {} } as never).listen(game);
  const texts: string[] = [];
  const changed = (text: string) => void texts.push(text);
  game.keyboard.type({
    text: '',
    cursorPosition: 0,
    maxLength,
    type: 'text',
    isMultiline: false,
    changed,
    at: () => game.screen.bounds(),
    ended() {},
  });
  for (let i = 0; i < typed.length; i++)
    page.dispatchEvent(Object.assign(new Event('keydown'), { keyCode: 0, charCode: typed.charCodeAt(i) }));
  expect(texts.slice(1)).toEqual(gives);
});
