import type { BonusGameEntry } from '../../api.ts';
import { superCoinGrabType, wheelItems, wheelType } from '../../progress-map/pinecrest.ts';

/** What waits on the hike of machine 493. */
export default [
  { types: wheelItems.map((_, wheel) => wheelType(wheel)), assets: 'BonusSignposts', load: () => import('./wheel.ts') },
  { types: [superCoinGrabType], assets: 'BonusSignposts', load: () => import('./prize-table.ts') },
] satisfies BonusGameEntry[];
