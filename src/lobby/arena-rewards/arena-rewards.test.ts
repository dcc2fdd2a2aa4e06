import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { ArenaRewards } from './api.ts';
import { arenaRewardsModule } from './module.ts';

test.each([
  ['one of two', { rewardResults: [{ statusCode: 0 }, { statusCode: 7 }], status: 'PARTIAL_COLLECT' }, 'PARTIAL_COLLECT', [true, 1, 1]],
  ['all have failed', { rewardResults: [{ statusCode: 7 }], status: 'SUCCESS' }, 'SUCCESS', [false, 0, 1]],
  ['nothing is said', {}, 'ALREADY_COLLECTED', [false, 0, 0]],
  ['a status of a newer server', { rewardResults: [{ statusCode: 0 }], status: 'QUEUED' }, 'UNKNOWN', [false, 1, 0]],
  ['nonsense', 'nonsense', 'FAIL', [false, 0, 0]],
])('collecting rewards: %s', async (_, answer, status, expected) => {
  const server = new GameServer();
  server.answer('arena-rewards/collect', () => answer);
  const { session } = await startGame([arenaRewardsModule], server);
  const list = await session.ask(ArenaRewards.batchCollect, { rewardIds: ['1', '2'] });
  expect([list.isSuccess, list.collectedRewardModels().length, list.failedRewardModels().length]).toEqual(expected);
  expect(String(list)).toBe(`ArenaRewardsList(Rewards: ${list.rewardResults.length}, status: ${status}, error code: 0)`);
});
