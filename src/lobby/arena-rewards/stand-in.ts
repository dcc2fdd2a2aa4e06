import { raise, serverEvent } from '../../stand-in/events.ts';
import { grant, type Item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { ArenaRewardsServer } from './server.ts';

const rewardsOf = keeps('arenaRewards', () => ({ count: 0, held: {} as Record<string, readonly Item[]> }));

/** A feature hears that its reward, by the id that `holdArenaReward` gave, has been collected. */
export const ArenaRewardCollected = serverEvent<{ readonly rewardId: number }>();

/** Keeps the reward of a feature's challenge until the player collects it. */
export function holdArenaReward(player: Player, items: readonly Item[]): number {
  const rewards = rewardsOf(player);
  rewards.held[++rewards.count] = items;
  return rewards.count;
}

/** Answers whether there was anything to collect. */
export function collectArenaReward(player: Player, rewardId: number): boolean {
  const { held } = rewardsOf(player);
  const items = held[rewardId];
  if (!items) return false;
  delete held[rewardId];
  grant(player, items);
  raise(player, ArenaRewardCollected, { rewardId });
  return true;
}

export const arenaRewardsStandIn = standIn(ArenaRewardsServer, {
  collect(player, { rewardIds }) {
    const rewardResults = rewardIds.map((rewardId) => ({ rewardId, statusCode: collectArenaReward(player, Number(rewardId)) ? 0 : 1 }));
    const collected = rewardResults.filter(({ statusCode }) => statusCode === 0).length;
    const status = collected === 0 ? 'ALREADY_COLLECTED' : collected < rewardIds.length ? 'PARTIAL_COLLECT' : 'SUCCESS';
    return { rewardResults, status, errorCode: 0 };
  },
});
