import { sum } from '../../../../runtime/numbers.ts';
import type { Random } from '../../../../runtime/random.ts';
import type { CollectionPage, LootBoxContents } from '../server.ts';

/** What a duplicate counts towards its page, by the card's id; rarer ones come last. */
const crowns = [1, 1, 1, 2, 2, 3];
export const crownsOf = (_page: string, id: number): number => crowns[id] ?? 1;

/** Of each page that the duplicates in a box complete, one of them: it brings the free spin. */
export function getPlusFreeSpinLootBoxItems(
  duplicates: readonly CollectionPage[],
  { Contents }: LootBoxContents,
  random: Random,
  getPageName = (collectionSetName: string) => collectionSetName,
): LootBoxContents['Contents'] {
  const pages = [...new Set(Contents.map(({ CollectionSetName }) => getPageName(CollectionSetName)))];
  return pages.flatMap((page) => {
    const found = Contents.filter(({ IsDuplicate, CollectionSetName }) => IsDuplicate && getPageName(CollectionSetName) === page);
    const state = duplicates.find(({ pageId }) => pageId === page);
    const weight = sum(found.map(({ Id }) => crownsOf(page, Id)));
    const isComplete = state !== undefined && state.progress + weight >= state.size;
    return (isComplete && random.pick(found)) || [];
  });
}
