import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { browserIn, IBrowser } from '../../../runtime/browser.ts';
import { provide } from '../../../runtime/inject.ts';
import { verificationStandIn } from './stand-in.ts';
import { verify } from './verify.ts';

test('the player is sent to the page of their inquiry, and has passed when the server says so', async () => {
  const server = new GameServer(verificationStandIn);
  // The ampersand shows whether the id is encoded in the address: inq&1 must arrive as inq%261.
  server.answer('verification/inquiries', () => ({ inquiryId: 'inq&1' }));
  const { session, tap } = await startGame([], server);
  const opened: string[] = [];
  session.scope.add(provide(IBrowser, () => browserIn({ open: (address) => opened.push(address) })));

  // Not awaited yet, because verify finishes only after the taps below.
  const hasPassed = verify(session, { source: 'store', redirectUrl: 'bay://back here' });
  await tap('leftBtn');
  // The pattern cuts up to the last slash. Those of the redirect address are encoded as %2F, so it
  // survives whole.
  await expect
    .poll(() => opened.map((address) => address.replace(/^.*\//, '')))
    .toEqual(['verify?is-webview=false&inquiry-id=inq%261&redirect-uri=bay%3A%2F%2Fback%20here']);
  server.answer('verification', () => ({ isNeeded: false }));
  await tap('leftBtn');
  expect(await hasPassed).toBe(true);
});

test('a type without a flow opens nothing', async () => {
  const server = new GameServer();
  server.answer('verification', () => ({ isNeeded: true, type: 'SELFIE' }));
  const { session } = await startGame([], server);
  await expect(verify(session, { source: 'store' })).rejects.toThrow('No verification flow registered for type: SELFIE');
});
