import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { FeaturesManagement } from './api.ts';
import { featuresManagement } from './module.ts';

afterEach(() => void vi.restoreAllMocks());

test.each([
  { why: 'all are sound', answer: [{ id: 'a' }, { id: 'b' }], ids: ['a', 'b'], refused: [] },
  { why: 'some have no id', answer: [{ id: '' }, { id: 'a' }, {}, null], ids: ['a'], refused: ['{"id":""}', '{}', 'null'] },
  { why: 'there is no list', answer: null, ids: [], refused: ['null'] },
])('the features of a group when $why', async ({ answer, ids, refused }) => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer();
  server.answer('groups/vip%2Fclub/features', () => answer);
  const { session } = await startGame([featuresManagement], server);
  const features = await session.ask(FeaturesManagement.getFeatures, { group: 'vip/club' });
  expect(features.map(({ id }) => id)).toEqual(ids);
  expect(complaints.mock.calls.map(([line]) => String(line).split('Failed to validate dto: ')[1])).toEqual(refused);
});
