/*
 * Checks which senders isInFrame accepts, using plain objects linked by parent in place of
 * windows: the framed page and what is nested in it pass, while a sibling frame and a missing
 * sender do not.
 */
import { expect, test } from 'vitest';
import { isInFrame } from './frame-messages.ts';

/** A window in a window; the outermost one is its own parent. */
const windowIn = (parent?: object) => {
  const made: { parent?: object } = {};
  made.parent = parent ?? made;
  return made;
};
const game = windowIn();
const page = windowIn(game);
const frame = { contentWindow: page } as unknown as HTMLIFrameElement;

test.each<[string, object | null, boolean]>([
  ['the page', page, true],
  ['a frame inside it', windowIn(windowIn(page)), true],
  ['another frame', windowIn(game), false],
  ['a frame that has gone', null, false],
])('%s speaks for the page or not', (_, sender, isHeard) => {
  expect(isInFrame(frame, sender as Window | null)).toBe(isHeard);
});
