import { afterAll } from 'vitest';
import { allowanceStandIn } from './allowance.ts';
import { steer } from './control.ts';
import { startServer } from './web.ts';

/** A server for the tests of one file, and what steers it. */
export async function testServer() {
  const server = await startServer({ control: true, routes: Object.values(allowanceStandIn) });
  afterAll(() => server.close());
  return { server, control: steer(server.address) };
}
