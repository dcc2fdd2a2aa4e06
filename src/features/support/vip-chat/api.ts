import { event, topic } from '../../../runtime/bus.ts';

export interface OpenParameters {
  /** By which the chat knows the player. */
  readonly session: string;
  /** "W_10" for the Windows edition, which shows the chat in its own page. */
  readonly platform: string;
}

/** The chat with the VIPs' host. */
export const VipChat = topic('GB.VipChat', {
  open: event<OpenParameters>('VIP_CHAT_OPEN'),
  updateUnread: event('VIP_CHAT_UPDATE_UNREAD'),
  /** Puts the chat aside: it goes on, and `show` brings it back. */
  hide: event('VIP_CHAT_HIDE'),
  show: event('VIP_CHAT_SHOW'),
});
export const VipChatControl = topic('GB.VipChatControl', {
  /** Closes the chat, and looks for no more unread messages. */
  shutdown: event('VIP_CHAT_SHUTDOWN'),
});
