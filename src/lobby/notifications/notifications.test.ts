import { expect, test, vi } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import { Veil } from '../../framework/popups/veil.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { roomCovers } from '../../framework/toolkit/tooltip.ts';
import { noticeTurn } from '../../framework/widgets/notices.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { Menu } from '../top-bar/menu.ts';
import {
  addToQueueAndWait,
  type InGameNotificationData,
  type NotificationResult,
  notificationsContainer,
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

test('one that comes while the menu is open waits until it has closed', async () => {
  const { session, settle } = await start();
  const shown: string[] = [];
  session.publish(Menu.opened);
  void session.get(notificationsQueue).add(ownView('late', shown));
  await settle();
  expect(shown).toEqual([]);
  session.publish(Menu.closed);
  await expect.poll(() => shown).toEqual(['late']);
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

test('a game over the room takes away the one that is shown, and the next waits until it has gone', async () => {
  const { session, settle } = await start();
  const shown: string[] = [];
  const [first] = [ownView('first', shown), ownView('next', shown)].map((one) => addToQueueAndWait(session, one));
  await expect.poll(() => shown).toEqual(['first']);
  const game = session.child();
  session.get(roomCovers).add(game, new Veil(session.get(Game)));
  expect(await first).toBe('SHOWN');
  await settle();
  expect(shown).toEqual(['first']);
  game.end();
  await expect.poll(() => shown).toEqual(['first', 'next']);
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
