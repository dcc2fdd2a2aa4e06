/*
 * Checks which keys end the typing, in fields of one line and of several, and that none does while
 * a letter is being composed.
 */
import { expect, test } from 'vitest';
import { endsTyping } from './web.ts';

test.each([
  ['Enter', {}, false, true],
  ['Enter', {}, true, false],
  ['Escape', {}, true, true],
  ['a', {}, false, false],
  ['Enter', { isComposing: true }, false, false],
  ['Enter', { keyCode: 229 }, false, false],
  ['Escape', { isComposing: true }, false, false],
])('%s with %j, where there are several lines: %s, ends the typing: %s', (key, more, isMultiline, ends) => {
  // `more` comes last, to replace the defaults.
  expect(endsTyping({ key, keyCode: 0, isComposing: false, ...more }, isMultiline)).toBe(ends);
});
