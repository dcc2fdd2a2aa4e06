import { expect, test } from 'vitest';
import { KestruneResponseModel } from '../../../src/sdk/loyalty/models.ts';
import { playerWithPartners, post } from '../testkit.ts';

const { addresses, ...who } = await playerWithPartners();
const loyalty = addresses.PXS_KESTRUNE_URL;
const ask = async (what: string, body: object = who) => (await post(`${loyalty}/${what}`, body)).json();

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
