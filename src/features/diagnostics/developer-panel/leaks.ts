import type { Host } from '../../../runtime/host.ts';
import { lifeWatch } from '../../../runtime/life.ts';

/**
 * Counts what has ended a while ago and is still in memory, since somebody holds it. 0 on devices that can't tell.
 * `grace` are the milliseconds until the browser should have collected it.
 */
export function countLeaks(host: Host, grace = 60_000): () => number {
  if (typeof WeakRef === 'undefined') return () => 0;
  const refs = new Map<WeakRef<object>, number>();
  lifeWatch.ended = (life) => refs.set(new WeakRef(life), performance.now());
  host.own(() => delete lifeWatch.ended);
  return () => {
    for (const ref of refs.keys()) if (!ref.deref()) refs.delete(ref);
    return [...refs.values()].filter((ended) => performance.now() - ended >= grace).length;
  };
}

/** Counts the waits that have begun since then and are still open. */
export function countWaits(host: Host): () => number {
  let open = 0;
  const settled = () => void open--;
  lifeWatch.began = (wait) => {
    open++;
    wait.then(settled, settled);
  };
  host.own(() => delete lifeWatch.began);
  return () => open;
}
