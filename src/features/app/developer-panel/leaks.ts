import type { Host } from '../../../runtime/host.ts';
import { lifeStatistic } from '../../../runtime/life.ts';

/** Milliseconds until something that has ended should be out of memory. */
const grace = 60_000;

/** Counts what has ended a while ago and is still in memory, since somebody holds it. 0 on devices that can't tell. */
export function countLeaks(host: Host): () => number {
  if (typeof WeakRef === 'undefined') return () => 0;
  const refs = new Map<WeakRef<object>, number>();
  lifeStatistic.ended = (life) => refs.set(new WeakRef(life), performance.now());
  host.own(() => (lifeStatistic.ended = undefined));
  return () => {
    for (const ref of refs.keys()) if (!ref.deref()) refs.delete(ref);
    return [...refs.values()].filter((ended) => performance.now() - ended > grace).length;
  };
}
