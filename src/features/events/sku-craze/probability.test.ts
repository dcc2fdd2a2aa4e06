import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { reader } from '../../../runtime/record.ts';
import { probabilityPresenter } from './probability.ts';
import { SkuCrazeSpinData } from './server.ts';

test('lamps follow the chance up and down, and the first picture stays', async () => {
  const { session } = await startGame([], new GameServer());
  const lamp = () => ({ state: 'dark', settled: true, settle() {} });
  const view = { bar: { value: 0 }, icon_0: lamp(), icon_1: lamp(), icon_2: lamp(), watermark: { picture: '' } };
  const setModel = probabilityPresenter(session, view as never);
  const seen = [
    { probabilityProgress: 24 },
    { probabilityProgress: 25, watermarkIcon: 'letter' },
    { probabilityProgress: 100, watermarkIcon: 'other' },
    { probabilityProgress: 60 },
  ].map((model) => {
    setModel(model);
    return [view.icon_0.state, view.icon_1.state, view.icon_2.state, view.watermark.picture].join(' ');
  });
  expect(seen).toEqual(['dark dark dark ', 'lit dark dark letter', 'lit lit lit letter', 'lit lit dark letter']);
});

test('a pick is written as it was read', () => {
  const pick = { WithReward: true, Guid: 'a', ClientGuid: 'b', Positions: ['P_0_1'] };
  expect(JSON.stringify(reader(SkuCrazeSpinData)(JSON.parse(JSON.stringify(pick))))).toBe(JSON.stringify(pick));
  expect(() => reader(SkuCrazeSpinData)({ Guid: 'a', Positions: [] })).toThrow('ClientGuid');
});
