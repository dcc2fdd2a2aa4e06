import { afterEach, expect, test, vi } from 'vitest';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { menu } from '../../../lobby/top-bar/menu.ts';
import { operators } from '../../../stand-in/operators.ts';
import { VipChat, VipChatControl } from './api.ts';
import { chat } from './chat.ts';
import { vipChat } from './module.ts';
import { vipChatStandIn } from './stand-in.ts';

operators({ config: { vip_chat: { url: 'https://chat.example', api_url: 'https://api.example' } } });
afterEach(() => void vi.unstubAllGlobals());

/** The web view of a phone's host. */
function stubWebView() {
  const log: unknown[] = [];
  let end = { done() {}, fail(_: string) {} };
  const view: NonNullable<typeof vip_chat>['Sdk'] = {
    open(settings) {
      log.push(settings);
      return new Promise((done, fail) => (end = { done, fail }));
    },
    close() {
      log.push('close');
      end.done();
    },
    setVipChatVisibility: (isVisible) => void log.push(isVisible),
  };
  vi.stubGlobal('vip_chat', { Sdk: view });
  return { log, leave: () => end.done(), fail: (why: string) => end.fail(why) };
}

test('a popup that is open keeps the chat waiting', async () => {
  const { log } = stubWebView();
  const { session, see, settle, tap } = await startGame([vipChat], new GameServer(vipChatStandIn));
  session.start((me) => me.show(GenericPopup, { title: 'NEWS', buttons: ['OK'] }));
  await see('leftBtn');
  session.publish(VipChat.open, { session: 'secret', platform: 'android' });
  await settle();
  const before = log.length;
  await tap('leftBtn');
  await expect.poll(() => [before, log.length]).toEqual([0, 2]);
});

test('a chat that is shut down before it is there never comes', async () => {
  const { log } = stubWebView();
  const { session, see, settle, tap } = await startGame([vipChat], new GameServer(vipChatStandIn));
  session.start((me) => me.show(GenericPopup, { title: 'NEWS', buttons: ['OK'] }));
  await see('leftBtn');
  session.publish(VipChat.open, { session: 'secret', platform: 'android' });
  await settle();
  session.publish(VipChatControl.shutdown);
  await tap('leftBtn');
  await settle();
  expect([session.get(chat).stage.value, log]).toEqual(['closed', []]);
});

test('the chat is put aside, brought back and left; one that breaks says so', async () => {
  const { log, leave, fail } = stubWebView();
  const { session, tap, told } = await startGame([vipChat], new GameServer(vipChatStandIn));
  const isClosed = () => expect.poll(() => session.get(chat).stage.value).toBe('closed');
  const line = () => session.get(menu).all.find(({ id }) => id === 'vipChat');
  await expect.poll(() => line()?.badge).toBe(1);
  session.publish(VipChat.hide); // nothing is open yet
  const opened = { session: 'secret', platform: 'android' };
  const settings = { chatUrl: 'https://chat.example', hostUrl: 'https://api.example', timerPeriod: 60_000, authToken: 'secret' };

  session.publish(VipChat.open, opened);
  await expect.poll(() => log).toHaveLength(2);
  session.publish(VipChat.hide);
  expect(line()?.isCalling).toBe(true);
  session.publish(VipChat.open, opened); // comes back, and is no second one
  expect(line()?.isCalling).toBe(false);
  leave();
  await isClosed();
  expect(log).toEqual([settings, true, false, true]);

  session.publish(VipChat.open, opened);
  await expect.poll(() => log).toHaveLength(6);
  fail('Error: no chat');
  await tap('leftBtn');
  expect(told).toContain('VIP_CHAT_ERROR');

  session.publish(VipChat.open, opened);
  await expect.poll(() => log).toHaveLength(8);
  session.publish(VipChatControl.shutdown);
  await isClosed();
  expect(log.slice(8)).toEqual(['close']);

  session.publish(VipChat.open, opened);
  await expect.poll(() => log).toHaveLength(11);
  session.end();
  await expect.poll(() => log.slice(11)).toEqual(['close']);
});
