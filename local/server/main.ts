import { randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { newRow, type Row, serve, statusOf } from '../../src/stand-in/player.ts';
import { gatherStandIns } from './stand-ins.ts';

const routes = await gatherStandIns();
const players: Row[] = [];
const guests = new Map<string, number>();
const sessions = new Map<string, number>();

const stage = '/server/mirabond/';
const files: Readonly<Record<string, (origin: string) => object>> = {
  '/server/time': () => ({ now: Date.now() }),
  [`${stage}qp_crossplatform/config/prod.json`]: () => ({
    versions: [{ version: '0.1.0', releaseType: 'Stable', severity: 'Normal', forceUpdateFromVersion: '', excludedVersions: [] }],
    forceUpdateFromRuntime: '',
    excludedRuntimes: [],
    excludedRuntimesSkipPopup: [],
    ignoreUpdateVersions: [],
  }),
  [`${stage}qp_fb_en_client/assets/dynamicConfig.json`]: (origin) => ({
    client: {},
    stage_data: Object.fromEntries(
      ['stage_data:main_server_path', ...Object.keys(routes)].map((route) => {
        const service = route.slice('stage_data:'.length).split('/')[0]!;
        return [service, `${origin}/server/${service}/`];
      }),
    ),
  }),
};

class Denied extends Error {
  constructor(
    readonly status: number,
    readonly code: number,
    reason: string,
  ) {
    super(reason);
  }
}
type Fields = Readonly<Record<string, unknown>>;

const open: Readonly<Record<string, (fields: Fields) => object>> = {
  'main_server_path/login'({ footprint }) {
    const player = guests.get(String(footprint));
    if (player === undefined) throw new Denied(200, 404, 'No player is known by this footprint.');
    const session = randomBytes(16).toString('hex');
    sessions.set(session, player);
    return { user_id: String(player), session_id: session };
  },
  'main_server_path/register'({ footprint }) {
    if (!guests.has(String(footprint))) guests.set(String(footprint), players.push(newRow()) - 1);
    return {};
  },
};

async function answer(request: IncomingMessage): Promise<object> {
  const address = new URL(request.url!, `http://${request.headers.host}`);
  const file = files[address.pathname];
  if (file) return file(address.origin);
  const path = address.pathname.slice('/server/'.length);
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const fields = { ...Object.fromEntries(address.searchParams), ...JSON.parse(Buffer.concat(chunks).toString() || '{}') } as Fields;
  if (open[path]) return { errorCode: 0, response: open[path](fields) };
  const work = routes[`stage_data:${path}`];
  if (!work) throw new Denied(404, 404, `There is no ${path} here.`);
  const player = players[sessions.get(String(fields['sessionId'])) ?? -1];
  if (!player) throw new Denied(401, 401, 'This session is unknown.');
  return serve(player, (player) => {
    const response = work(player, fields);
    return { errorCode: 0, response, userStatus: statusOf(player) };
  });
}

/** The stand-in game server. Says its address to whoever started it. */
const server = createServer((request, response) => {
  const end = (status: number, body: object) =>
    response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body));
  answer(request).then(
    (body) => end(200, body),
    (error: unknown) => {
      if (error instanceof Denied) return end(error.status, { errorCode: error.code, errorDescription: error.message });
      console.error(error);
      return end(200, { errorCode: 500, errorDescription: 'The request could not be served.' });
    },
  );
});
server.listen(0, '127.0.0.1', () => {
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  process.send?.({ address });
});
