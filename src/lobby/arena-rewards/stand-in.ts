import { raise, serverEvent } from '../../stand-in/events.ts';
import { grant, type Held, type Item, itemsIn } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { holdUncollected } from '../../store/user-bonuses/stand-in.ts';
import { ArenaRewardsServer } from './server.ts';

const rewardsOf = keeps('arenaRewards', () => ({ count: 0, held: {} as Record<string, Held> }));
/** Of those that their feature looks for by type. */
const typesOf = keeps('arenaRewardTypes', (): Record<string, string> => ({}));

/** A feature hears that its reward, by the id that `holdArenaReward` gave, has been collected. */
export const ArenaRewardCollected = serverEvent<{ readonly rewardId: number }>();

/** Keeps the reward of a feature's challenge until the player collects it. By its type the feature finds it again. */
export function holdArenaReward(player: Player, items: Held, type = ''): number {
  const rewards = rewardsOf(player);
  rewards.held[++rewards.count] = items;
  if (type) typesOf(player)[rewards.count] = type;
  return rewards.count;
}

function take(player: Player, rewardId: number): readonly Item[] | undefined {
  const { held } = rewardsOf(player);
  if (!held[rewardId]) return undefined;
  const items = itemsIn(player, held[rewardId]);
  delete held[rewardId];
  delete typesOf(player)[rewardId];
  return items;
}
function pay(player: Player, rewardId: number): readonly Item[] | undefined {
  const items = take(player, rewardId);
  if (!items) return undefined;
  grant(player, items);
  raise(player, ArenaRewardCollected, { rewardId });
  return items;
}

/** Answers whether there was anything to collect. */
export const collectArenaReward = (player: Player, rewardId: number): boolean => pay(player, rewardId) !== undefined;

/** What nobody has collected in time waits in the inbox, with `more`, so that the player hears of it. Answers whether there was anything. */
export function sendToInbox(player: Player, rewardId: number, more: readonly Item[] = []): boolean {
  const items = take(player, rewardId);
  if (items) holdUncollected(player, [...items, ...more]);
  return items !== undefined;
}

export const arenaRewardsStandIn = standIn(ArenaRewardsServer, {
  active(player, { types: wanted }) {
    const { held } = rewardsOf(player);
    const found = Object.entries(typesOf(player)).filter(([, type]) => wanted.includes(type));
    return { rewards: found.map(([rewardId, type]) => ({ rewardId, type, rewards: itemsIn(player, held[rewardId] ?? []) })) };
  },
  collect(player, { rewardIds }) {
    const paid = rewardIds.map((rewardId) => ({ rewardId, items: pay(player, Number(rewardId)) }));
    const rewardResults = paid.flatMap(({ rewardId, items }) =>
      items
        ? items.map(({ skuId, skuData }) => ({ rewardId, statusCode: 0, skuId, subSkuId: skuData.subSkuId ?? '', collectResult: skuData }))
        : [{ rewardId, statusCode: 1, skuId: '', subSkuId: '' }],
    );
    const collected = paid.filter(({ items }) => items).length;
    const status = collected === 0 ? 'ALREADY_COLLECTED' : collected < rewardIds.length ? 'PARTIAL_COLLECT' : 'SUCCESS';
    return { rewardResults, status, errorCode: 0 };
  },
});
