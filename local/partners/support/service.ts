/** The support's desk: players write, and are answered from what the game server knows of them. */
import { clock } from '../../../src/runtime/clock.ts';
import { commas } from '../../../src/runtime/words.ts';
import { keeps, type Player } from '../../../src/stand-in/player.ts';
import type { Game } from '../../server/game.ts';
import { Denied, type Fields, own } from '../../server/request.ts';
import { type Message, saidIn, write } from '../conversation.ts';
import type { Service } from '../server.ts';

interface Ticket {
  readonly id: string;
  readonly topic: string;
  readonly messages: Message[];
}
const deskOf = keeps('support', () => ({ written: 0, tickets: [] as Ticket[] }));

const mostTickets = 20;

/** The first answer by topic, and then the one to all that follows. */
const answers: Readonly<Record<string, (player: Player) => string>> = {
  purchase: () =>
    'I have looked through your orders, and each one that was paid has been delivered. If one is missing, tell me its day and price, and I will find it.',
  coins: ({ coins }) =>
    `Your balance is safe: ${commas(coins)} coins at this moment. Which bonus or win do you miss? With the machine's name I can look it up.`,
  machine: ({ level }) =>
    `Sorry that it got in your way! You are on level ${level}, and nothing of it is lost. Please close the machine and open it again: your round goes on where it was.`,
  account: ({ id }) =>
    `Your player number is ${id}. Link your account in the menu, and your coins follow you to every device. What else can I do for you?`,
};
const nextAnswer = 'Thank you, I have noted it and will look into it at once. You can close this page: our whole conversation stays here.';

const shown = (player: Player) => ({
  name: player.name,
  now: clock.now(),
  tickets: deskOf(player)
    .tickets.map((ticket) => ({ ...ticket, messages: saidIn(ticket.messages) }))
    .toReversed(),
});

const desk =
  (work: (player: Player, fields: Fields) => void) =>
  (game: Game, fields: Fields): Promise<string> =>
    game.change(game.playerOf({ sessionId: String(fields['sessionToken']) }), 'support', (player) => {
      work(player, fields);
      return shown(player);
    });

export const supportService: Service = {
  tickets: desk(() => {}),
  write: desk((player, { topic, text }) => {
    const answer = own(answers, String(topic));
    if (!answer) throw new Denied(400, 'There is no such topic.');
    const all = deskOf(player);
    const ticket: Ticket = { id: `${player.id}-${++all.written}`, topic: String(topic), messages: [] };
    write(ticket.messages, text, `Hello ${player.name}, this is Nora. ${answer(player)}`);
    all.tickets.push(ticket);
    all.tickets.splice(0, all.tickets.length - mostTickets);
  }),
  reply: desk((player, { ticketId, text }) => {
    const ticket = deskOf(player).tickets.find(({ id }) => id === ticketId);
    if (!ticket) throw new Denied(404, 'There is no such conversation.');
    write(ticket.messages, text, nextAnswer);
  }),
};
