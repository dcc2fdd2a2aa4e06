import { raise, serverEvent } from '../../stand-in/events.ts';
import { grant, type Item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { ArenaRewardsServer } from './server.ts';

const rewardsOf = keeps('arenaRewards', () => ({ count: 0, held: {} as Record<string, readonly Item[]> }));
/** Of those that their feature looks for by type. */
const typesOf = keeps('arenaRewardTypes', (): Record<string, string> => ({}));

/** A feature hears that its reward, by the id that `holdArenaReward` gave, has been collected. */
export const ArenaRewardCollected = serverEvent<{ readonly rewardId: number }>();

/** Keeps the reward of a feature's challenge until the player collects it. By its type the feature finds it again. */
export function holdArenaReward(player: Player, items: readonly Item[], type = ''): number {
  const rewards = rewardsOf(player);
  rewards.held[++rewards.count] = items;
  if (type) typesOf(player)[rewards.count] = type;
  return rewards.count;
}

/** Answers whether there was anything to collect. */
export function collectArenaReward(player: Player, rewardId: number): boolean {
  const { held } = rewardsOf(player);
  const items = held[rewardId];
  if (!items) return false;
  delete held[rewardId];
  delete typesOf(player)[rewardId];
  grant(player, items);
  raise(player, ArenaRewardCollected, { rewardId });
  return true;
}

export const arenaRewardsStandIn = standIn(ArenaRewardsServer, {
  active(player, { types: wanted }) {
    const { held } = rewardsOf(player);
    const found = Object.entries(typesOf(player)).filter(([, type]) => wanted.includes(type));
    return { rewards: found.map(([rewardId, type]) => ({ rewardId, type, rewards: held[rewardId] ?? [] })) };
  },
  collect(player, { rewardIds }) {
    const rewardResults = rewardIds.map((rewardId) => ({ rewardId, statusCode: collectArenaReward(player, Number(rewardId)) ? 0 : 1 }));
    const collected = rewardResults.filter(({ statusCode }) => statusCode === 0).length;
    const status = collected === 0 ? 'ALREADY_COLLECTED' : collected < rewardIds.length ? 'PARTIAL_COLLECT' : 'SUCCESS';
    return { rewardResults, status, errorCode: 0 };
  },
});
