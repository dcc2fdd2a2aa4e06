/** Who is in no clan has no use for its points, so they are left out of their rewards, also while there are no clans at all. */

import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { rewardFilter } from '../../../store/rewards/api.ts';
import { isFeatureClansEnabled } from './config.ts';
import { isCurrentUserInClan } from './service.ts';

const log = logger('ClanPointsRewardFilter', Category.FEATURE);

function clanPointsRewardFilter(host: Host): void {
  rewardFilter({
    canExecute: (skuId) => skuId === SkuId.CLAN_POINTS,
    filter: () => isFeatureClansEnabled(host) && isCurrentUserInClan(host),
  })(host);
  log.info('ClanPointsRewardFilter was created.');
}

export default feature({ always: [clanPointsRewardFilter] });
