import { beforeAll, expect, test } from 'vitest';
import { KestruneResponseModel } from '../../../src/sdk/loyalty/models.ts';
import { testServer } from '../../server/testkit.ts';

const { server } = await testServer();
let loyalty: string;
let who: { userId: string; sessionId: string };

const post = (address: string, body: object) => fetch(address, { method: 'POST', body: JSON.stringify(body) });
const ask = async (what: string, body: object = who) => (await post(`${loyalty}/${what}`, body)).json();

beforeAll(async () => {
  const configuration = await fetch(`${server.address}/server/mirabond/qp_fb_en_client/assets/dynamicConfig.json`);
  loyalty = ((await configuration.json()) as { client: { PXS_KESTRUNE_URL: string } }).client.PXS_KESTRUNE_URL;
  const login = `${server.address}/server/main_server_path/login`;
  await post(login, { cmd: 'SA_REGISTER', footprint: 'a member' });
  const { response } = (await (await post(login, { footprint: 'a member' })).json()) as {
    response: { user_id: string; session_id: string };
  };
  who = { userId: response.user_id, sessionId: response.session_id };
});

test('a member links their account once, and is known from then on', async () => {
  const before = new KestruneResponseModel(await ask('widgetData'));
  await ask('linkAccount');
  expect(await ask('linkAccount')).toMatchObject({ postedRCBalance: 250 });
  const after = new KestruneResponseModel(await ask('widgetData'));
  const seen = [before, after].map((data) => [data.getStatus().getPxAccountId() !== '', data.getPromotionsModel().getPromotions().length]);
  expect(seen).toEqual([
    [false, 3],
    [true, 3],
  ]);
});

test.each([
  ['another player', 403, () => ({ ...who, userId: '999' })],
  ['a session that is over', 401, () => ({ ...who, sessionId: 'old' })],
])('%s is refused', async (_, status, body) => expect((await post(`${loyalty}/widgetData`, body())).status).toBe(status));
