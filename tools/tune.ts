import { openBook } from '../src/machine/server/books.ts';
import { registry } from '../src/machines/registry.ts';

/** Tunes the odds of all machines that have changed, so that no player waits for it. */
for (const id of Object.keys(registry)) await openBook(Number(id));
