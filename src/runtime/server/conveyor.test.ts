import { afterEach, expect, test, vi } from 'vitest';
import type { Call } from '../server.ts';
import { Conveyor } from './conveyor.ts';

afterEach(() => void vi.unstubAllGlobals());

const route = { config: { shop: 'https://bay/shop/' }, session: { userId: '7', sessionId: 's' } };
const send = (call: Partial<Call>) => new Conveyor(route).send({ base: 'shop', path: 'buy', http: 'POST', args: {}, ...call });

test.each([
  { why: 'is empty', envelope: 'CLIENT_API', status: 200, body: '', is: { payload: undefined } },
  { why: 'breaks off', envelope: 'MAIN', status: 200, body: '{"errorCode":', is: { name: 'Unreachable' } },
  { why: 'comes from a gateway', envelope: 'MAIN', status: 502, body: '{"message":"down"}', is: { name: 'Unreachable' } },
  { why: 'knows no session and no envelope', envelope: 'MAIN', status: 401, body: '<html>', is: { name: 'Refused', status: 401 } },
  {
    why: 'says no, and more',
    envelope: 'CLIENT_API',
    status: 200,
    body: '{"data":{"left":2},"service":{"code":5,"error_desc":"sold out"}}',
    is: { code: 5, payload: { left: 2 }, message: expect.stringContaining('sold out') },
  },
  {
    why: 'has a word for a number',
    envelope: 'COMMON',
    status: 200,
    body: '{"userStatus":{"balance":"much"}}',
    is: { message: expect.stringContaining('buy.userStatus.balance should be a number') },
  },
] as const)('an answer that $why', async ({ envelope, status, body, is }) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }));
  const outcome = await send({ envelope }).then(
    (payload) => ({ payload }),
    (error: unknown) => error,
  );
  expect(outcome).toMatchObject(is);
});

test.each([
  { manner: {}, sent: 'POST https://bay/shop/buy {"userId":"7","sessionId":"s","what":"a&b"}' },
  { manner: { isSessionLess: true }, sent: 'POST https://bay/shop/buy {"what":"a&b"}' },
  { manner: { isInQuery: true }, sent: 'POST https://bay/shop/buy?userId=7&sessionId=s&what=a%26b' },
])('a call goes out as $sent', async ({ manner, sent }) => {
  vi.stubGlobal('fetch', async (request: Request) =>
    Response.json({ data: `${request.method} ${request.url} ${await request.text()}`.trim() }),
  );
  expect(await send({ args: { what: 'a&b' }, ...manner })).toBe(sent);
});
