import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

/** The stand-in game server. Says its address to whoever started it. */
const server = createServer((request, response) => {
  const found = request.url === '/server/time';
  response.writeHead(found ? 200 : 404, { 'content-type': 'application/json' });
  response.end(JSON.stringify(found ? { now: Date.now() } : { error: `There is no ${request.url} here.` }));
});
server.listen(0, '127.0.0.1', () => {
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  process.send?.({ address });
});
