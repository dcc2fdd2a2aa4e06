import { afterAll } from 'vitest';
import { steer } from './control.ts';
import { startServer } from './web.ts';

/** A server for the tests of one file, and what steers it. */
export async function testServer() {
  const server = await startServer({ control: true });
  afterAll(() => server.close());
  return { server, control: steer(server.address) };
}
