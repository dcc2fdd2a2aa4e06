import { type Flow, type Host, perSession } from '../../runtime/host.ts';

interface RewardFilter {
  /** Whether it judges items of this id. */
  canExecute(skuId: string): boolean;
  /** Whether such items make sense for the player now. */
  filter(): boolean | PromiseLike<boolean>;
}
const filters = perSession(() => new Set<RewardFilter>());

/** `always: [(host) => rewardFilter({ canExecute: (id) => id === SkuId.CLAN_POINTS, filter: () => isInClan(host) })(host)]` */
export const rewardFilter =
  (filter: RewardFilter): Flow =>
  (host) => {
    const known = host.get(filters).add(filter);
    host.own(() => known.delete(filter));
  };

/** The ids that may be shown, each once. Where several filters judge an id, the last one decides. */
export async function getAllowedSkuIds(host: Host, skuIds: readonly string[]): Promise<string[]> {
  const allowed: string[] = [];
  for (const skuId of new Set(skuIds)) {
    let isAllowed = true;
    for (const judge of host.get(filters)) if (judge.canExecute(skuId)) isAllowed = await host.wait(Promise.resolve(judge.filter()));
    if (isAllowed) allowed.push(skuId);
  }
  return allowed;
}
