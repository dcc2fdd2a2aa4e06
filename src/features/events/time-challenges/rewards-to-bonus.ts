import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { list, text } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';

const log = logger('RewardsToBonusHandler', Category.FEATURE);

/** The server has put rewards together for a feature, and names their bundles. */
export const RewardsToBonus = message('rewards-to-bonus', { feature: text, bundleIds: list(text) }, 'UNHEARD');

/** Hands a feature the bundles that are meant for it, for as long as its host lives. */
export function onRewardsToBonus(host: Host, feature: string, dispatch: (bundleIds: readonly string[]) => unknown): void {
  const { type } = RewardsToBonus;
  host.on(RewardsToBonus, ({ feature: meant, bundleIds }) => {
    log.debug(`"${type}" message received...`);
    if (meant !== feature) return undefined;
    if (bundleIds.length === 0)
      return void log.warn(`Problem occurred when handling "${type}" message for feature "${feature}": bundle list is empty, skipping`);
    log.info(`Dispatching "${type}" message for feature "${feature}". Bundle IDs: [${bundleIds.join(', ')}]`);
    return dispatch(bundleIds);
  });
}
