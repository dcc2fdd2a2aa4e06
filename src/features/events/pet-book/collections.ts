import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { type Pet, PetBookServer, type PetSet } from './server.ts';

export type { PetSet } from './server.ts';

/** All that the book knows of the player's pets. What the server says changes with every box, so each visit asks anew. */
export const collections = live({ ask: (host: Host) => host.ask(PetBookServer.sets, { collectionSetNames: undefined }) });

export const petBookSets = {
  ask: async (host: Host): Promise<readonly PetSet[]> => (await host.wait(host.get(collections).refresh())).sets,
};

/** How a pet stands in the book, and the state of its scene. */
export const sceneStates = {
  DISABLED: 'hide',
  ENABLED: 'default',
  ENABLED_AND_NEW: 'new',
  ENABLED_AND_DUPLICATE: 'duplicate',
  NEW_ANIM: 'new_anim',
  DUPLICATE_ANIM: 'duplicate_anim',
} as const;
export type PetBookItemState = keyof typeof sceneStates;

/** One that has just come appears in front of the player; after that it keeps its mark until the next visit. */
export function stateOf(
  { id, count }: PetSet['collections'][number],
  setName: string,
  news: readonly Pet[],
  isAppearing: boolean,
): PetBookItemState {
  if (count <= 0) return 'DISABLED';
  const found = news.filter((pet) => pet.CollectionSetName === setName && pet.Id === id && !pet.IsMissed);
  if (found.some(({ IsNew }) => IsNew)) return isAppearing ? 'NEW_ANIM' : 'ENABLED_AND_NEW';
  if (found.some(({ IsDuplicate, IsExtra }) => IsDuplicate || IsExtra)) return isAppearing ? 'DUPLICATE_ANIM' : 'ENABLED_AND_DUPLICATE';
  return 'ENABLED';
}
