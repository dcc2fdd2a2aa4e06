/*
 * Follows a logout to the one place that must hear of it, and a request for the full screen to the
 * page's answer. The globals that the code reaches for are stubbed, and short logs record what has
 * been called and in what order.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loginModes } from '../net/login-modes.ts';
import { ExternalApi } from './external-api.ts';
import { Fullscreen } from './fullscreen.ts';

afterEach(() => void vi.unstubAllGlobals());

/**
 * Reading a property of this parent throws, as with a page of another origin. `signOutOfSite`
 * catches that and finds no sign-out.
 */
const foreign = new Proxy({}, { get: () => expect.unreachable('another origin') });

test.each([
  { edition: 'mobile', mode: 'FACEBOOK', page: 'site', does: 'facebookLogout' },
  { edition: 'mobile', mode: 'STANDALONE', page: 'site', does: 'requestLogout' },
  { edition: 'web', mode: 'HUBSIGN', page: 'site', does: 'sign_out' },
  { edition: 'web', mode: 'FACEBOOK', page: 'site', isMsn: true, does: 'requestLogout' },
  { edition: 'web', mode: 'WEB_GUEST', page: 'plain', does: 'by itself' },
  { edition: 'web', mode: 'FACEBOOK', page: 'foreign', does: 'by itself' },
  { edition: 'web', mode: 'FACEBOOK', page: 'foreign', isIn: false, does: 'restart' },
] as const)('$mode on $edition in a $page page logs out: $does', async ({ edition, mode, page, does, ...who }) => {
  const done: string[] = [];
  vi.stubGlobal('document', { dispatchEvent: ({ type }: Event) => done.push(type) });
  vi.stubGlobal('app_vars', who);
  vi.stubGlobal('parent', { site: { sign_out: () => done.push('sign_out') }, plain: {}, foreign }[page]);
  const api = new ExternalApi({ edition, loginMode: loginModes[mode], restart: () => void done.push('restart') });
  // A listener makes `loggedOut` count as used. The row with `isIn` goes without one, which leaves
  // the restart as the last way.
  if (!('isIn' in who)) api.loggedOut.add(() => void done.push('by itself'));
  await api.logOut();
  expect(done).toEqual([does]);
});

test('the screen is full only when the page says so', () => {
  const story: unknown[] = [];
  const canvas: ConstructorParameters<typeof Fullscreen>[0] = new EventTarget();
  canvas.addEventListener('toggleFullScreen', () => story.push('asked'));
  const fullscreen = new Fullscreen(canvas);
  fullscreen.changed.add((isOn) => void story.push(isOn));
  fullscreen.toggleFullScreenMode();
  fullscreen.toggleFullScreenMode();
  // The first `false` matches the initial state and the second `true` repeats the one before, so
  // four calls make two changes.
  for (const isOn of [false, true, true, false]) canvas.onFullScreenChanged!(isOn);
  expect(story).toEqual(['asked', 'asked', true, false]);
});
