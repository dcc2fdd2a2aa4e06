import { AsyncLocalStorage } from 'node:async_hooks';

/** Where chance comes from. Another source may take over at any time. */
export interface Luck {
  next: () => number;
}

/** What goes on beside other tests has luck of its own all the same: `ownLuck.run({ next }, work)`, also for all that `work` starts. */
export const ownLuck = new AsyncLocalStorage<Luck>();
