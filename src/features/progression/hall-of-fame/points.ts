import type { Host } from '../../../runtime/host.ts';
import { getDecoratedBundlesWithCache } from '../../../store/bundles/api.ts';
import { getRewardAmount, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { FEATURE } from './model.ts';

/** The reward bundles of these ids, in their order; one that the inventory doesn't know is empty. */
export const getDecoratedBundles = async (host: Host, ids: readonly number[]): Promise<Sku[][]> =>
  (await getDecoratedBundlesWithCache(host, ids.map(String), FEATURE)).map(({ allSkuUnits }) => allSkuUnits);

export const pointsIn = (bundle: readonly Sku[]): number => getRewardAmount(bundle, SkuId.POINTS_MARKET_TOKEN);

/** The market points that a bundle pays. */
export const getPointsAmount = async (host: Host, bundleId: number): Promise<number> =>
  pointsIn((await getDecoratedBundles(host, [bundleId]))[0] ?? []);
