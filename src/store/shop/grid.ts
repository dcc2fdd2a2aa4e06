import { clock } from '../../runtime/clock.ts';
import { reader } from '../../runtime/record.ts';
import { type PaymentPageType, SkuId } from '../../runtime/server/kinds.ts';
import type { GlimStoreTabType } from '../api.ts';
import type { PaymentPage } from '../pages/page.ts';
import { getSkuAmount, type Sku } from '../rewards/sku.ts';
import { type StoreBonus, type Tile, TileArt, type TileContent, withoutExpired } from '../tiles/tile.ts';
import type { StoreOffer } from './api.ts';
import type { ContentConfiguration, GridConfiguration } from './server.ts';

export const storeSettings = {
  trackingFeatureName: 'glim_store',
  defaultTab: 'COINS',
  allowedEmptyTabs: ['OFFERS', 'GLIM_BUCKS'] as readonly GlimStoreTabType[],
  ppCacheUpdateDelayOnLevelUpMs: 30_000,
} as const;

export const tabTypes = ['COINS', 'GEMS', 'OFFERS', 'GLIM_BUCKS'] as const;

interface GridTab {
  readonly sticky: Tile | undefined;
  readonly tiles: readonly Tile[];
}
export interface Grid {
  readonly configuration: GridConfiguration;
  readonly tabs: Partial<Record<GlimStoreTabType, GridTab>>;
}
interface TileSources {
  readonly pages: readonly PaymentPage[];
  readonly offers: readonly StoreOffer[];
  readonly bonuses: readonly StoreBonus[];
  /** Until when the player's boosters run, by their items. */
  readonly boosterEnds: Readonly<Record<string, number | undefined>>;
  /** The keys of the features that have a tab, and are there. */
  readonly features: readonly string[];
  readonly hasVideos: boolean;
}

const pageTypes: Partial<Record<ContentConfiguration['type'], PaymentPageType>> = {
  PP_COINS: 'COINS_V2',
  PP_GEMS: 'GEMS_V2',
  PP_BOOSTER: 'STORE_BOOSTERS',
};
/** The tabs that belong to a feature. By the same keys, the store's skin has pictures for their buttons. */
export const featureKeys = { GLIM_BUCKS: 'glimBucks' } as const;
const featureOf = (tabType: string): string | undefined => (featureKeys as Partial<Record<string, string>>)[tabType];

export function whyInvalid(configuration: GridConfiguration | undefined): string | undefined {
  if (!configuration) return 'Grid configuration is invalid: DTO is empty';
  if (configuration.tabs.length === 0) return 'Grid configuration is invalid: no tabs';
  const empty = configuration.tabs.find(({ tiles }) => tiles.length === 0);
  return empty && `Grid configuration is invalid: no tiles found for "${empty.tabType}" tab type`;
}

export const pageTypesOf = ({ tabs }: GridConfiguration): PaymentPageType[] => [
  ...new Set(tabs.flatMap(({ tiles }) => tiles.flatMap(({ contents }) => contents.flatMap(({ type }) => pageTypes[type] ?? [])))),
];

export function whyIncomplete(types: readonly PaymentPageType[], pages: readonly Pick<PaymentPage, 'pageType'>[]): string | undefined {
  const missing = types.length === 0 ? 'UNKNOWN' : types.find((type) => !pages.some(({ pageType }) => pageType === type));
  return missing && `Payment page batch is invalid: no data for ${missing} page type`;
}

export const bonusAmount = (rewards: readonly Sku[]): number => getSkuAmount(rewards, SkuId.COINS) + getSkuAmount(rewards, SkuId.GEMS);

const plainArt = reader(TileArt)({});

function contentOf(
  wanted: ContentConfiguration,
  tab: string,
  { offers: looks }: GridConfiguration,
  sources: TileSources,
): TileContent | undefined {
  const { type, index, message, buyButtonMgap } = wanted;
  const common = { dynamicArt: wanted.art ?? plainArt, isAvailable: true };
  if (type === 'UNKNOWN') return undefined;
  if (type === 'IN_APP')
    return message && (message.contentType !== 'VIDEO' || sources.hasVideos) ? { ...common, type, message } : undefined;
  if (type === 'STORE_BONUS' || type === 'GEMS_STORE_BONUS') {
    const bonus = sources.bonuses.find(({ bonusType }) => bonusType === type);
    return bonus && { ...common, type, bonus };
  }
  if (type === 'OFFER') {
    const offer = sources.offers.filter(({ templateId }) => looks[templateId]?.placements.includes(tab))[index];
    if (!offer?.paymentPage || !offer.option) return undefined;
    const { paymentPage: page, option, purchasesLeft } = offer;
    return { type, page, option, offer, dynamicArt: looks[offer.templateId]!.art, isAvailable: purchasesLeft !== 0 };
  }
  const page = sources.pages.find(({ pageType }) => pageType === pageTypes[type]);
  const [option, paysWithBucks] = [page?.options[index], tab === 'GLIM_BUCKS'];
  if (!page || !option || (paysWithBucks && option.optionalPrices.GLIM_BUCKS === undefined)) return undefined;
  const expireTimeBooster = type === 'PP_BOOSTER' && option.benefits.map(({ skuId }) => sources.boosterEnds[skuId]).find(Boolean);
  return { ...common, type, page, option, paysWithBucks, buyButtonMgap, ...(expireTimeBooster && { expireTimeBooster }) };
}

/** Tiles for which there is nothing are left out, and so are the tabs that are turned off or whose feature is not there. */
export function buildGrid(configuration: GridConfiguration, sources: TileSources): Grid {
  const isOn = ({ tabType }: { tabType: string }) => {
    const feature = featureOf(tabType);
    return (
      (configuration.tabStates[tabType] ?? 'TURNED_ON') === 'TURNED_ON' && (feature === undefined || sources.features.includes(feature))
    );
  };
  const tabs = configuration.tabs.filter(isOn).map(({ tabType, tiles }) => {
    const filled = tiles
      .map((tile) => ({ ...tile, contents: tile.contents.flatMap((content) => contentOf(content, tabType, configuration, sources) ?? []) }))
      .filter(({ contents }) => contents.length > 0);
    const sticky = filled.find(({ isSticky }) => isSticky);
    const scrolling = filled.filter((tile) => tile !== sticky).map((tile, position) => ({ ...tile, position }));
    return [tabType, { sticky: sticky && { ...sticky, position: -1 }, tiles: scrolling }];
  });
  return { configuration, tabs: Object.fromEntries(tabs) };
}

/** A tab as it is now. */
export function notExpired(grid: Grid, tab: GlimStoreTabType): GridTab {
  const { sticky, tiles = [] } = grid.tabs[tab] ?? {};
  return { sticky: withoutExpired(sticky), tiles: tiles.flatMap((tile) => withoutExpired(tile) ?? []) };
}

export const contentsOf = ({ sticky, tiles }: GridTab): TileContent[] => [sticky ?? [], tiles].flat().flatMap(({ contents }) => contents);

/** The position of the tile that costs about what the player likes to spend. */
export const comfortZone = (grid: Grid, tab: GlimStoreTabType): number =>
  notExpired(grid, tab).tiles.find(
    ({ contents: [first] }) => first && 'option' in first && first.option.cost >= grid.configuration.comfortCost,
  )?.position ?? 0;

/** When the first sale on the tab ends. */
export function saleEndOf(tab: GridTab): number | undefined {
  const benefits = contentsOf(tab).flatMap((content) => ('option' in content ? content.option.benefits : []));
  const ends = benefits.flatMap(({ appliedBenefits }) =>
    appliedBenefits.filter(({ type, endDate }) => type === 'DISCOUNT' && endDate > clock.now()),
  );
  return ends.length > 0 ? Math.min(...ends.map(({ endDate }) => endDate)) : undefined;
}

/** Two tiles of the usual size share a slot of the list. */
export function slotsOf(tiles: readonly Tile[]): Tile[][] {
  const isHalf = ({ size }: Tile) => size === 'STANDARD' || size === 'BOOSTER';
  const slots: Tile[][] = [];
  for (const tile of tiles) {
    const last = slots.at(-1);
    if (last?.length === 1 && isHalf(last[0]!) && isHalf(tile)) last.push(tile);
    else slots.push([tile]);
  }
  return slots;
}
