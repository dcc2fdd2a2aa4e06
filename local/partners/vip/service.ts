/** The VIPs' host: she knows the player, and answers at once. */

import { chatOf, unreadOf } from '../../../src/features/support/vip-chat/stand-in.ts';
import { clock } from '../../../src/runtime/clock.ts';
import { isOn } from '../../../src/stand-in/flags.ts';
import type { Player } from '../../../src/stand-in/player.ts';
import type { Game } from '../../server/game.ts';
import { Denied, type Fields } from '../../server/request.ts';
import { saidIn, type Say, write } from '../conversation.ts';
import type { Service } from '../server.ts';

/** The first that fits what the player has written, in either language. */
const answers = [
  [/machine|slot|new|play|automat|neu|spiel/i, 'answer_machine'],
  [/coin|balance|bonus|gift|münz|geschenk/i, 'answer_coins'],
  [/thank|bye|great|dank|tschüs|toll/i, 'answer_thanks'],
  [/./s, 'answer_other'],
] as const;

/**
 * Makes a handler of a piece of work, as for a player found by the session. The flag is checked
 * inside the change, before the work, so a player without it alters nothing in the chat.
 */
const chat =
  (work: (player: Player, fields: Fields, say: Say) => object) =>
  (game: Game, fields: Fields, _: string, say: Say): Promise<string> =>
    game.change(game.playerOf({ sessionId: String(fields['sessionToken']) }), 'VIP chat', (player) => {
      if (!isOn(player, 'VipChat')) throw new Denied(403, 'The chat is for VIPs.');
      return work(player, fields, say);
    });

/** Whoever sees the messages has read them. */
function read(player: Player, _: Fields, say: Say): object {
  const own = chatOf(player);
  // Reading is kept as a moment and not message by message, so an answer that comes due later can
  // still count as unread.
  own.readAt = clock.now();
  return { name: player.name, messages: saidIn(own.messages, say) };
}

/**
 * The first entry only counts and does not go through `read`, or asking for the number would bring
 * it to zero.
 */
export const vipService: Service = {
  'vip-chat/public/v1/players/me/chats': chat((player) => ({ unread: { messagesCount: unreadOf(player) } })),
  messages: chat(read),
  write: chat((player, fields, say) => {
    // The order of the answers decides: 'Thanks for the new bonus' fits three of them and gets the
    // one about machines, because of 'new'. An empty text fits none, not even the last pattern,
    // and falls back to the last entry.
    const [, answer] = answers.find(([about]) => about.test(String(fields['text']))) ?? answers[3];
    write(chatOf(player).messages, fields['text'], { text: answer, values: [player.level, player.coins] });
    // Whoever writes has the chat open, so the messages there count as read and come back with the
    // new one.
    return read(player, fields, say);
  }),
};
