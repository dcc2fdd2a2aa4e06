import type { Host } from '../../runtime/host.ts';
import { Observable, type Watchable } from '../../runtime/observable.ts';

interface Entry {
  /** It is there while this is true; always unless said. */
  readonly isOpen?: ((host: Host) => Watchable<boolean>) | undefined;
}

/** Those that have something to show now. */
export function openEntries<T extends Entry>(host: Host, all: Watchable<readonly T[]>): Observable<readonly T[]> {
  const open = new Observable<readonly T[]>([]);
  let watching = host.child();
  all.watch(host, (entries) => {
    watching.end();
    const me = (watching = host.child());
    const states = new Map(entries.map((entry) => [entry, entry.isOpen === undefined]));
    const update = () => void (open.value = entries.filter((entry) => states.get(entry)));
    for (const entry of entries)
      entry.isOpen?.(me).watch(me, (isOpen) => {
        states.set(entry, isOpen);
        update();
      });
    update();
  });
  return open;
}
