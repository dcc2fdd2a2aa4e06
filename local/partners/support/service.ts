/** The support's desk: players write, and are answered from what the game server knows of them. */

import { clock } from '../../../src/runtime/clock.ts';
import { keeps, type Player } from '../../../src/stand-in/player.ts';
import type { Game } from '../../server/game.ts';
import { Denied, type Fields } from '../../server/request.ts';
import { type Message, saidIn, type Say, write } from '../conversation.ts';
import type { Service } from '../server.ts';

interface Ticket {
  readonly id: string;
  readonly topic: string;
  readonly messages: Message[];
}
/**
 * `written` counts on when old tickets are dropped. The length of the list would not do for ids:
 * it stays at the limit, and ids would repeat.
 */
const deskOf = keeps('support', () => ({ written: 0, tickets: [] as Ticket[] }));

const mostTickets = 20;

/**
 * A topic is also the end of a text's key, as in 'answer_coins', so a new one needs such a text
 * too.
 */
const topics = new Set(['purchase', 'coins', 'machine', 'account']);

/**
 * What each call of the desk returns, newest ticket first. Tickets are copied with their messages
 * put into words, and the kept ones stay as they are.
 */
const shown = (player: Player, say: Say) => ({
  name: player.name,
  now: clock.now(),
  tickets: deskOf(player)
    .tickets.map((ticket) => ({ ...ticket, messages: saidIn(ticket.messages, say) }))
    .toReversed(),
});

/**
 * Makes a handler of a piece of work: the player is found by the session, the work runs inside the
 * game's change, and the desk is shown as the work left it. Work that throws shows nothing.
 */
const desk =
  (work: (player: Player, fields: Fields) => void) =>
  (game: Game, fields: Fields, _: string, say: Say): Promise<string> =>
    game.change(game.playerOf({ sessionId: String(fields['sessionToken']) }), 'support', (player) => {
      work(player, fields);
      return shown(player, say);
    });

export const supportService: Service = {
  tickets: desk(() => {}),
  write: desk((player, { topic, text }) => {
    // Checked before the counter moves, so a refused topic uses up no number.
    if (!topics.has(String(topic))) throw new Denied(400, 'There is no such topic.');
    const all = deskOf(player);
    // The third ticket of player 7 becomes '7-3'.
    const ticket: Ticket = { id: `${player.id}-${++all.written}`, topic: String(topic), messages: [] };
    const { name, coins, level, id } = player;
    // This comes before the push: if the text is refused, no ticket without messages gets into the
    // list.
    write(ticket.messages, text, { text: `answer_${String(topic)}`, values: [name, coins, level, String(id)] });
    all.tickets.push(ticket);
    // With 21 tickets, 21 - 20 = 1 is cut from the front, the oldest. With 5 the count is -15,
    // which `splice` takes as nothing to remove.
    all.tickets.splice(0, all.tickets.length - mostTickets);
  }),
  reply: desk((player, { ticketId, text }) => {
    // Only the player's own desk is searched, so another player's ticket gets the same 404 as one
    // that does not exist.
    const ticket = deskOf(player).tickets.find(({ id }) => id === ticketId);
    if (!ticket) throw new Denied(404, 'There is no such conversation.');
    write(ticket.messages, text, { text: 'answer_next' });
  }),
};
