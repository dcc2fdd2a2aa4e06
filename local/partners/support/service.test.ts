/*
 * Plays the support desk over real requests, as one player whose language is German. The tests
 * share that player and session, made once when the module loads. `ask` reads the desk out of an
 * answer, while `send` leaves the response whole for tests of its status.
 */
import { expect, test } from 'vitest';
import { clock } from '../../../src/runtime/clock.ts';
import { playerWithPartners, post } from '../testkit.ts';

interface Desk {
  readonly tickets: readonly { readonly id: string; readonly messages: readonly { readonly from: string; readonly text: string }[] }[];
}
const { addresses, sessionId } = await playerWithPartners('de');
const send = (what: string, body: object) => post(`${addresses.SUPPORT_PORTAL_API_URL}/${what}`, { sessionToken: sessionId, ...body });
const ask = async (what: string, body: object = {}) => (await (await send(what, body)).json()) as Desk;

test('whoever writes is answered a little later, and may go on', async () => {
  const senders = ({ tickets }: Desk) => tickets.map(({ messages }) => messages.map(({ from }) => from).join(' '));
  const written = await ask('write', { topic: 'coins', text: 'Where is my bonus?' });
  // The clock is moved on by 5000 instead of waited for, so the answer to the first message is due
  // when the desk is read again.
  clock.skipped += 5000;
  const answered = await ask('tickets');
  const replied = await ask('reply', { ticketId: answered.tickets[0]!.id, text: 'Thank you!' });
  // One ticket is written, so each desk gives one string. The last ends with the player, as the
  // answer to the reply is not due yet.
  expect([written, answered, replied].map(senders)).toEqual([['player'], ['player support'], ['player support player']]);
  expect(answered.tickets[0]!.messages[1]!.text).toContain('Deine Münzen sind sicher: 1.000.000'); // as the player plays the game
});

// A row's body is spread after the session, so 'old' replaces the good token. 'constructor' is a
// name that plain objects inherit: looked up in one it would be found, in a set it is not.
test.each([
  ['a session that is over', 401, 'tickets', { sessionToken: 'old' }],
  ['an empty message', 400, 'write', { topic: 'coins', text: ' ' }],
  ['an unknown topic', 400, 'write', { topic: 'constructor', text: 'Hello' }],
  ["somebody else's conversation", 404, 'reply', { ticketId: '999-1', text: 'Hello' }],
])('%s is refused', async (_, status, what, body) => expect((await send(what, body)).status).toBe(status));
