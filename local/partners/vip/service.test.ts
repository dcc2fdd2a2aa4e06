/*
 * Follows one VIP chat over real requests: refused, greeted, written to, read and answered. The
 * steps build on each other, as the flag, the clock and the messages read carry over from one to
 * the next.
 */
import { expect, test } from 'vitest';
import { clock } from '../../../src/runtime/clock.ts';
import { playerWithPartners, post } from '../testkit.ts';

const { addresses, sessionId, switchFlags } = await playerWithPartners();
const address = addresses.VIP_CHAT_API_URL;
const send = (what: string, body: object = {}) => post(`${address}/${what}`, { sessionToken: sessionId, ...body });
/**
 * The count of unread messages is asked for with a GET and the session in a header, unlike the
 * calls that post it in the body.
 */
const unread = async () =>
  (await (await fetch(`${address}/vip-chat/public/v1/players/me/chats`, { headers: { sessionToken: sessionId } })).json()) as object;

test('the chat is for VIPs, who are greeted and answered', async () => {
  expect((await send('messages')).status).toBe(403);
  await switchFlags({ VipChat: true });
  const greeted = await unread();
  await send('write', { text: 'Hello' });
  const read = await unread();
  clock.skipped += 5000;
  const counts = [greeted, read, await unread()];
  // One for the greeting, none once writing has also read the chat, and one again when the answer
  // has come due.
  expect(counts).toEqual([1, 0, 1].map((messagesCount) => ({ unread: { messagesCount } })));
  const { messages } = (await (await send('messages')).json()) as { messages: { from: string }[] };
  expect(messages.map(({ from }) => from)).toEqual(['support', 'player', 'support']);
  expect((await send('write', { text: ' ' })).status).toBe(400);
});
