/** The book of what a season collects. Whoever runs the season says what the book is made of. */

import { event, request, topic } from '../../../runtime/bus.ts';

export { petBookSets, type PetSet } from './collections.ts';

export const PetBook = topic('GB.PetBook', {
  open: event('OpenPetBook'),
  /** Opens the store that sells what the book lacks. */
  openStore: event('OpenPetBookStore'),
  /** Its settings, and under "BookComponents" a list of named components with theirs. Without an answer there is no book. */
  configuration: request<void, Readonly<Record<string, unknown>> | undefined>('GetPetBookConfiguration'),
});
