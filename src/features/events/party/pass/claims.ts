import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import type { Sku } from '../../../../store/rewards/api.ts';
import { partyPass } from '../server.ts';
import type { PassMilestone } from './progress.ts';

const log = logger('MwpClaimWhatsYours', Category.FEATURE);

/** As few rows as have room for them, all about equally long. */
export function claimRows<T>(items: readonly T[], mostInRow: number): T[][] {
  const length = Math.ceil(items.length / Math.ceil(items.length / mostInRow));
  return Array.from({ length: Math.ceil(items.length / mostInRow) }, (_, row) => items.slice(row * length, (row + 1) * length));
}

/** What the pass would bring for milestones like these: prizes that nobody has been granted yet, the first item of each. */
export async function claimableRewards(host: Host, milestones: readonly PassMilestone[]): Promise<Sku[]> {
  const wanted = milestones.flatMap(({ reward }) => reward.filter(({ premium, id }) => premium && id === undefined));
  const bundles = await Promise.all(wanted.map(({ prize }) => partyPass.rewardsIn(host, prize.bundleId)));
  return bundles.flatMap((skus) => {
    if (skus.length > 1) log.error('Claim What is Yours: cannot show reward with more then 1 Sku inside');
    return skus[0] ?? [];
  });
}
