import type { Host } from '../../runtime/host.ts';
import { liveBy } from '../../runtime/live.ts';
import { list, type Of, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';
import { Sku } from '../rewards/sku.ts';

/** Rewards that the operators have put together under an id. */
const Bundle = { id: text, allSkuUnits: list(Sku) };
export type Bundle = Of<typeof Bundle>;

export const BundlesServer = server('stage_data:inventory_service_path', {
  decorated: get('bundles/decorated', { ids: list(text), feature: text }, { bundles: list(Bundle) }),
  /** One for each id, with the items that this player can get. */
  getBundlesList: get('bundles', { ids: list(text) }, { bundles: list({ id: text, filteredSkuUnits: list(Sku) }) }),
});

/** Servers answer in any order. Where they don't name the bundles, they are in that of the ids. */
function inOrderOf<B extends { readonly id: string }>(ids: readonly string[], bundles: readonly B[]): (B | undefined)[] {
  const areNamed = bundles.some(({ id }) => id);
  return ids.map((id, i) => (areNamed ? bundles.find((bundle) => bundle.id === id) : bundles[i]));
}

/** What this player gets from each bundle, in the order of the ids. */
export async function skusForPlayer(host: Host, ids: readonly string[]): Promise<Sku[][]> {
  const { bundles } = await host.ask(BundlesServer.getBundlesList, { ids: [...ids] });
  return inOrderOf(ids, bundles).map((bundle) => bundle?.filteredSkuUnits ?? []);
}

const knownBundles = liveBy(BundlesServer.decorated, { growsWithPlayer: true });
const decorated = (ids: readonly string[], bundles: readonly Bundle[]): Bundle[] =>
  inOrderOf(ids, bundles).map((bundle, i) => ({ id: ids[i]!, allSkuUnits: bundle?.allSkuUnits ?? [] }));

/** In the order of the ids; one that the server does not know is empty. */
export const getDecoratedBundles = async (host: Host, ids: readonly string[], feature: string): Promise<Bundle[]> =>
  decorated(ids, (await host.ask(BundlesServer.decorated, { ids: [...ids], feature })).bundles);

/** Asks once for the same ids, until the player has grown. */
export const getDecoratedBundlesWithCache = async (host: Host, ids: readonly string[], feature: string): Promise<Bundle[]> =>
  decorated(ids, (await host.ask(knownBundles({ ids: [...ids], feature }))).bundles);

/** What one bundle holds. */
export const skusInBundle = async (host: Host, id: string, feature: string): Promise<readonly Sku[]> =>
  (await getDecoratedBundlesWithCache(host, [id], feature))[0]!.allSkuUnits;
