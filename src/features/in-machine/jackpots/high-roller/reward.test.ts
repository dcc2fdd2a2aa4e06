import { expect, test } from 'vitest';
import { validateRewardResult } from './api.ts';

const game = '{"gameGuid":"g","gameConfigId":3}';

test.each([
  ['REWARDED', game, { gameGuid: 'g', gameConfigId: 3 }],
  ['PENDING', game, undefined],
  ['REWARDED', '{"gameGuid":"g"}', undefined],
  ['REWARDED', 'null', undefined],
  ['REWARDED', '{broken', undefined],
])('a reward that is %s with %s', (status, result, granted) => {
  expect(validateRewardResult({ status, result })).toEqual(granted);
});
