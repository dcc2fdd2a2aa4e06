import { isSameData } from '../../../runtime/same-data.ts';

/** Items that say the same as before stay the same objects, so that a list leaves their views alone. `of`: what counts. */
export const unchanged = <T>(now: readonly T[], before: readonly T[], of: (item: T) => unknown = (item) => item): T[] =>
  now.map((item, i) => (i < before.length && isSameData(of(item), of(before[i]!)) ? before[i]! : item));
