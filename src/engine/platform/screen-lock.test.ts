/*
 * Runs the screen lock against a made-up page and navigator, and checks when a lock is held and
 * which events the page hears. The lock looks up both globals when it is switched, so they are
 * stubbed before that.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { screenLock } from './screen-lock.ts';

afterEach(() => void vi.unstubAllGlobals());

/** A browser that drops all locks of a hidden page. */
function browser() {
  const locks = new Set<object>();
  const document = Object.assign(new EventTarget(), { hidden: false });
  const request = async () => {
    const lock = { release: async () => void locks.delete(lock) };
    locks.add(lock);
    return lock;
  };
  vi.stubGlobal('document', document);
  vi.stubGlobal('navigator', { wakeLock: { request } });
  return {
    hide(isHidden: boolean) {
      if (isHidden) locks.clear();
      document.hidden = isHidden;
      document.dispatchEvent(new Event('visibilitychange'));
    },
    async isOn() {
      // Lets the pending promises of asking and releasing settle before the locks are counted.
      await new Promise(setImmediate);
      return locks.size > 0;
    },
  };
}

test('the screen stays on for as long as that is wanted, also after the player was away', async () => {
  const { hide, isOn } = browser();
  const keepOn = screenLock();
  keepOn(true);
  const seen = [await isOn()];
  for (const isHidden of [true, false]) {
    hide(isHidden);
    seen.push(await isOn());
  }
  keepOn(false);
  seen.push(await isOn());
  // Switching off has also removed the lock's listener, so this event must not bring a new lock.
  hide(false);
  keepOn(true);
  keepOn(false); // before the browser has answered
  seen.push(await isOn());
  expect(seen).toEqual([true, false, true, false, false]);
});

test('an app without such a lock hears each change once', () => {
  browser();
  vi.stubGlobal('navigator', {});
  const heard: string[] = [];
  for (const event of ['keepScreenTurnOn', 'keepScreenTurnOff']) document.addEventListener(event, ({ type }) => heard.push(type));
  const keepOn = screenLock();
  // The first call changes nothing, as nothing was wanted yet, and the third repeats the second:
  // two events remain.
  for (const isOn of [false, true, true, false]) keepOn(isOn);
  expect(heard).toEqual(['keepScreenTurnOn', 'keepScreenTurnOff']);
});
