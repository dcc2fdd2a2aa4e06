/*
 * Checks that a message's button lies within the message, and the message's foot on the screen,
 * whatever the screen's shape.
 */
import { expect, test } from 'vitest';
import { messageLayer } from './splash.ts';

test.each([
  { width: 1040, height: 480, on: 'a phone' },
  { width: 480, height: 1040, on: 'an upright phone' },
  { width: 640, height: 480, on: 'a tablet' },
])('the only way out of a message lies on it, on $on', (screen) => {
  // The dimming comes first and is skipped. The message hangs from its foot.
  const [, message, button] = messageLayer('genericError', 'button-retry', () => {})(screen, () => ({ width: 260, height: 70 }));
  const [bottom, middle, half] = [message!.y, button!.y, button!.height! / 2];
  expect([middle + half < bottom, middle - half > bottom - message!.height!, bottom <= screen.height]).toEqual([true, true, true]);
});
