import { feature } from '../../../framework/feature.ts';
import { menuItem } from '../../../lobby/api.ts';
import { IDevice } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { every } from '../../../runtime/signal.ts';
import { VipChat, VipChatControl } from './api.ts';
import { chat, openChat, setVisibility } from './chat.ts';
import { unreadMs } from './config.ts';
import { log } from './page.ts';
import { VipChatServer } from './server.ts';

function openFromMenu(host: Host): void {
  const { platform = 'web' } = host.get(IDevice);
  host.publish(VipChat.open, { session: host.get(IGameSession).sessionId, platform: platform === 'windows' ? 'W_10' : platform });
}

function vipChat(host: Host): void {
  const { stage } = host.get(chat);
  const unread = new Observable(0);
  async function updateUnread(): Promise<void> {
    try {
      unread.value = (await host.ask(VipChatServer.info)).unread.messagesCount;
    } catch (error) {
      if (!host.ended) log.warn('The unread messages could not be counted', error);
    }
  }
  const showLine = () =>
    menuItem(host, {
      id: 'vipChat',
      icon: 'chat',
      caption: 'vip_chat_title',
      badge: unread.value,
      isCalling: stage.value === 'aside',
      open: openFromMenu,
    });
  unread.watch(host, showLine);
  host.on(stage.changed, showLine);

  const updates = host.child();
  updates.on(every(unreadMs), updateUnread);
  host.on(VipChat.updateUnread, updateUnread);
  host.on(VipChat.open, async (parameters) => {
    await openChat(host, parameters);
    await updateUnread();
  });
  host.on(VipChat.hide, () => setVisibility(host, false));
  host.on(VipChat.show, () => setVisibility(host, true));
  host.on(VipChatControl.shutdown, () => {
    updates.end();
    host.get(chat).page?.close();
  });
  host.publish(VipChat.updateUnread);
}

export default feature({ always: [vipChat] });
