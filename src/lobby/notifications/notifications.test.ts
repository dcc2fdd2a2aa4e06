import { expect, test, vi } from 'vitest';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { placeOf } from '../../framework/screen/place.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { noticeTurn } from '../../framework/widgets/notices.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import {
  addToQueueAndWait,
  type InGameNotificationData,
  type NotificationResult,
  notificationsContainer,
  notificationsLine,
  notificationsQueue,
} from './api.ts';
import { inGameNotifications } from './module.ts';

const start = () => startGame([inGameNotifications], new GameServer());

/** Stays until the test answers for it. */
function ownView(name: string, shown: string[]) {
  const finished = new Signal<NotificationResult>();
  const pluggableViewFactory = (host: Host) => (shown.push(name), host.next(finished));
  return { finished, containerId: notificationsContainer, pluggableViewFactory };
}

test('notifications take turns, and each producer hears how theirs has ended', async () => {
  const { session } = await start();
  const shown: string[] = [];
  const [first, second] = [ownView('first', shown), ownView('second', shown)];
  const results = Promise.all([first, second, ownView('third', shown)].map((one) => addToQueueAndWait(session, one)));
  await expect.poll(() => shown).toEqual(['first']);
  first.finished.emit('BUTTON_CLICKED');
  await expect.poll(() => shown).toEqual(['first', 'second']);
  session.get(notificationsQueue).cancelAll();
  second.finished.emit('SHOWN');
  expect(await results).toEqual(['BUTTON_CLICKED', 'SHOWN', 'NOTHING']);
});

test('one that comes while a bubble stands at a widget waits until that has gone', async () => {
  const { session, settle } = await start();
  const shown: string[] = [];
  const bubble = session.child();
  await noticeTurn(bubble, { type: 'bubble', isUrgent: false });
  void session.get(notificationsQueue).add(ownView('late', shown));
  await settle();
  expect(shown).toEqual([]);
  bubble.end();
  await expect.poll(() => shown).toEqual(['late']);
});

const open = {
  'a popup': (me: Host) => me.acquire(placeOf(me)!.lock(me)),
  'a menu': (me: Host) => holdNotices(me),
  'a game beside the reels': (me: Host) => holdNotices(me, 'bubbles'),
};
test.each([
  { what: 'a popup', after: 100, seen: ['first', 'it closes', 'first', 'next'], why: 'nobody could read it' },
  { what: 'a popup', after: 1500, seen: ['first', 'it closes', 'next'], why: 'it has been read' },
  { what: 'a menu', after: 100, seen: ['first', 'it closes', 'first', 'next'], why: 'it would lie on its first lines' },
  { what: 'a menu', after: 1500, seen: ['first', 'it closes', 'next'], why: 'it has been read' },
  { what: 'a game beside the reels', after: 100, seen: ['first', 'next', 'it closes'], why: "there it is in nobody's way" },
] as const)('$what opens $after ms after a toast: $why', async ({ what, after, seen }) => {
  vi.useFakeTimers();
  const { session, settle } = await start();
  const pass = async (ms: number) => (await settle(), await vi.advanceTimersByTimeAsync(ms), await settle());
  const told: string[] = [];
  const toast = (name: string): InGameNotificationData => ({
    containerId: notificationsContainer,
    pluggableViewFactory: async (me) => (told.push(name), await me.delay(3000)),
  });
  const results = ['first', 'next'].map((name) => addToQueueAndWait(session, toast(name)));
  await pass(after);
  const opened = session.child();
  await open[what](opened);
  await pass(8000);
  told.push('it closes');
  opened.end();
  await pass(8000);
  expect([told, await Promise.all(results)]).toEqual([seen, ['SHOWN', 'SHOWN']]);
  vi.useRealTimers();
});

test('the line on the upper bar is out of sight while something is open below that', async () => {
  const { session } = await start();
  let line: SceneNode | undefined;
  void addToQueueAndWait(session, {
    containerId: notificationsLine,
    pluggableViewFactory: (host, into) => ((line = into), host.next(new Signal<NotificationResult>())),
  });
  await expect.poll(() => line?.visible).toBe(true);
  const popup = session.child();
  await open['a popup'](popup);
  expect(line!.visible).toBe(false);
  popup.end();
  expect(line!.visible).toBe(true);
});

test('one that is cut short counts as shown, and a broken one does not hold up the next', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { session, leaveLobby } = await start();
  const shown: string[] = [];
  const all: InGameNotificationData[] = [
    ownView('cut short', shown),
    { containerId: notificationsContainer, pluggableViewFactory: () => Promise.reject(new Error('broken')) },
    { type: 'COLLECTIBLES_CARDS_RECEIVED', valueInTitle: 2 },
  ];
  const results = Promise.all(all.map((one) => addToQueueAndWait(session, one)));
  await expect.poll(() => shown).toHaveLength(1);
  leaveLobby();
  expect(await results).toEqual(['SHOWN', 'NOTHING', 'SHOWN']);
  errors.mockRestore();
});
