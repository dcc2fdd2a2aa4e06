/** The VIP chat's messages. VIPs have come far in the game, or have spent something on it. */

import { clock } from '../../../runtime/clock.ts';
import { Bought, hears, LevelledUp } from '../../../stand-in/events.ts';
import { isOn, onlyFor, refreshFlags } from '../../../stand-in/flags.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { VipChatServer } from './server.ts';

const vip = { level: 40, dollars: 20 };

const purchasesOf = keeps('vip', () => ({ dollars: 0 }));
onlyFor('VipChat', (player) => player.level >= vip.level || purchasesOf(player).dollars >= vip.dollars);
hears(Bought, (player, { currency, cost }) => {
  if (currency !== 'MONEY') return;
  purchasesOf(player).dollars += cost;
  refreshFlags(player);
});

interface ChatMessage {
  readonly from: 'player' | 'support';
  /** Of the host it is the key of a text: the chat's page knows the player's language. */
  readonly text: string;
  readonly values?: readonly (string | number)[];
  readonly at: number;
}
const greeting = ({ name }: Player): ChatMessage => ({
  from: 'support',
  text: 'greeting',
  values: [name],
  at: clock.now(),
});
export const chatOf = keeps('vipChat', (player) => ({ messages: [greeting(player)], readAt: 0 }));

export function unreadOf(player: Player): number {
  const { messages, readAt } = chatOf(player);
  return messages.filter(({ from, at }) => from === 'support' && at > readAt && at <= clock.now()).length;
}

hears(LevelledUp, (player, { level }) => {
  if (level % 5 > 0 || !isOn(player, 'VipChat')) return;
  chatOf(player).messages.push({ from: 'support', text: 'level', values: [level], at: clock.now() });
});

export const vipChatStandIn = standIn(VipChatServer, { info: (player) => ({ unread: { messagesCount: unreadOf(player) } }) });
