import { expect, test } from 'vitest';
import { getItemOrder } from './order.ts';

const types = ['SKU_MACHINE', 'QUEST_V3', 'GLIM_CITY', 'LAVA_PLAYLIST', 'DORMANT_MANAGEMENT'] as const;

test.each([
  { why: 'the usual order', ids: [], places: [0, 2, 3, 3, 5] },
  { why: 'each keeps its first place, the rest come last', ids: ['questV3', 'skuMachine', 'questV3'], places: [1, 0, 2, 2, 2] },
  { why: 'unknown names change nothing', ids: ['holodeck', 'constructor'], places: [0, 2, 3, 3, 5] },
])('previews: $why', ({ ids, places }) => {
  expect(types.map((type) => getItemOrder(type, ids))).toEqual(places);
});
