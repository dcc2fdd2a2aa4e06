import { clock } from '../../../runtime/clock.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { inCents, sum } from '../../../runtime/numbers.ts';
import { anything, lenient, list, maybe, num, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { getRewardAmount, Sku } from '../../rewards/sku.ts';

const log = logger('GlimBucksV2', Category.FEATURE);

const finite = lenient(maybe(num));
const BalanceRecord = maybe({ balance: finite, timers: list({ amount: num, expirationTs: num }) });
const MigrationRecord = maybe({ balanceBefore: finite, rewards: list({ skuId: text, skuData: anything }) });

export const BucksServer = server('stage_data:glim_bucks_service_path', {
  balance: get('balance', {}, BalanceRecord),
  /** Nothing when the player has no old bucks to give up. */
  migration: get('migration', {}, MigrationRecord),
  collectMigration: post('migration/collect', {}, {}, { isRepeatable: true }),
});

/** The total is that of the bunches which are still alive, the earliest first. */
export function balanceFrom(record: Of<typeof BalanceRecord>) {
  if (record?.balance === undefined) return void log.warn(record ? 'Balance is empty in dto' : 'Dto is empty');
  const { timers } = record;
  const bunches = timers
    .filter(({ amount, expirationTs }) => amount > 0 && expirationTs > clock.now())
    .sort((a, b) => a.expirationTs - b.expirationTs);
  if (bunches.length < timers.length)
    log.warn(`Received wrong timers info: filteredBunches.length = ${bunches.length}, dto.timers.length = ${timers.length}`);
  return { total: inCents(sum(bunches.map(({ amount }) => amount))), bunches };
}

export const bucksBalance = live(
  { ask: async (host) => balanceFrom(await host.ask(BucksServer.balance)) },
  { movedBySpins: true, movedByPurchases: true, freshUntil: (balance) => balance?.bunches[0]?.expirationTs ?? Infinity },
);

export function migrationFrom(record: Of<typeof MigrationRecord>) {
  if (record?.balanceBefore === undefined) return void log.info(record ? 'Balance before is empty in dto' : 'Dto is empty');
  const rewards = record.rewards.every(({ skuId, skuData }) => skuId && skuData) ? record.rewards.map((reward) => Sku(reward)) : [];
  const coinsReward = getRewardAmount(rewards, SkuId.COINS);
  return {
    balanceBefore: record.balanceBefore,
    rewards,
    coinsReward,
    hasCoinsReward: coinsReward > 0,
    glimBucksReward: getRewardAmount(rewards, SkuId.GLIM_BUCKS),
    additionalRewards: rewards.filter(({ skuId }) => skuId !== SkuId.COINS && skuId !== SkuId.GLIM_BUCKS),
  };
}
export type Migration = NonNullable<ReturnType<typeof migrationFrom>>;
