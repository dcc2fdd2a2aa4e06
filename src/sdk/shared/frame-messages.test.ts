import { expect, test } from 'vitest';
import { isFrom } from './frame-messages.ts';

/** A window in a window; the outermost one is its own parent. */
const windowIn = (parent?: object) => {
  const made: { parent?: object } = {};
  made.parent = parent ?? made;
  return made;
};
const game = windowIn();
const page = windowIn(game);
const frame = { contentWindow: page } as unknown as HTMLIFrameElement;
const origin = 'https://partner.example';

test.each<[string, object | null, string, boolean]>([
  ['the page', page, origin, true],
  ['a frame inside it', windowIn(windowIn(page)), origin, true],
  ['another frame of its origin', windowIn(game), origin, false],
  ['whatever has taken its place', page, 'https://evil.example', false],
  ['a frame that has gone', null, origin, false],
])('%s speaks for the page or not', (_, source, from, isHeard) => {
  expect(isFrom({ frame, origin }, { source: source as Window | null, origin: from })).toBe(isHeard);
});
