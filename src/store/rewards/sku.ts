import { defined } from '../../runtime/defined.ts';
import { Category, logger } from '../../runtime/log.ts';
import { sum } from '../../runtime/numbers.ts';
import {
  anything,
  byKey,
  type Field,
  flag,
  type Form,
  int,
  list,
  maybe,
  must,
  num,
  type Of,
  or,
  reader,
  text,
} from '../../runtime/record.ts';
import { SkuId } from '../../runtime/server/kinds.ts';

const log = logger('SkuDataModelBase', Category.PAYMENTS);

/** One reward item, as the server writes it: what is given, and how much or which of it. */
export interface Sku {
  /** One of `SkuId`, or an id that this client doesn't know yet. */
  readonly skuId: string;
  readonly skuData: SkuData;
}
export interface SkuData {
  readonly amount?: number;
  readonly subSkuId?: string;
  /** Chooses text and icon, in place of the other ids. */
  readonly presentationId?: string;
  /** The dynamic asset with its own icon. */
  readonly assetId?: string;
  readonly itemId?: string;
  readonly levelBarCoinsMultiplier?: number;
  /** What belongs to single kinds of items; `getData` reads it. */
  readonly [key: string]: unknown;
}

const commonFields = Object.entries({
  amount: num,
  subSkuId: text,
  presentationId: text,
  assetId: text,
  itemId: text,
  levelBarCoinsMultiplier: num,
});

/** A field that makes no sense is dropped, not the item: the player has won it all the same. */
function readData(raw: unknown, at: string): SkuData {
  const data = defined(byKey(anything)(raw, at));
  for (const [key, read] of commonFields) {
    try {
      if (key in data) data[key] = read(data[key], `${at}.${key}`);
    } catch (error) {
      log.warn(`Left out: ${(error as Error).message}`);
      delete data[key];
    }
  }
  return data;
}

const readRecord = reader({ skuId: must(text), skuData: anything, data: anything });
/** The form of a reward item in an answer: `{ rewards: list(Sku) }`. */
export const Sku: Field<Sku> = (raw, at = 'reward') => {
  const { skuId, skuData, data } = readRecord(raw, at);
  return { skuId, skuData: readData(skuData ?? data, `${at}.skuData`) };
};

/** `skuOf(SkuId.COINS, 500)`, `skuOf(SkuId.PIPVAULT, { durationSec: 3600 })`. */
export const skuOf = (skuId: string | number, data: number | SkuData = {}): Sku => ({
  skuId: String(skuId),
  skuData: typeof data === 'number' ? { amount: data } : data,
});

/** By this id texts and icons are chosen. */
export const uniqueId = ({ skuId, skuData }: Sku): string => skuData.presentationId || skuData.subSkuId || skuId;

/** With the name that held bonuses have for one of the fields. */
const orHeldAs =
  <F extends Form>(held: string, field: string, form: F): Field<Of<F>> =>
  (raw, at) =>
    reader(form)({ [field]: (raw as SkuData)[held], ...(raw as SkuData) }, at);
const timed = <F extends Form>(form: F) => orHeldAs('duration', 'durationSec', form);

export const CardPackageData = { PackageId: text, Rareness: int, Count: int, TotalCount: int, CardTypes: list({ Type: text, Count: int }) };
export type CardPackageData = Of<typeof CardPackageData>;

const dataKinds = {
  plain: {},
  amount: { amount: num },
  itemAmount: { itemId: text, amount: num },
  levelBarCoins: { amount: num, levelBarCoinsMultiplier: num },
  item: { itemId: text },
  cards: { packageId: text, package: maybe(CardPackageData), topCard: { count: or(int, 1), rareness: int }, totalCount: int },
  cardPack: { cards: list(text), parameters: { albumId: text, missingCards: list(text) } },
  pachinko: { boardId: int, openImmediately: flag },
  miniGame: orHeldAs('gameType', 'type', { type: text }),
  duration: timed({ durationSec: num }),
  booster: timed({ durationSec: num, multiplier: num }),
  betBooster: { percent: num, wins: int, spins: int, durationMillis: num },
  /** 1.25 means 25 % more. */
  multiplier: { multiplier: or(num, 1) },
  coinsMultiplier: { multiplier: num, minMultiplier: num, maxMultiplier: num },
  stars: { stars: int },
  stamp: { amount: num },
  stampCard: { amount: num, cardTypeId: int },
  luckySpin: { minMultiplier: num, maxMultiplier: num, coinsAmount: num },
  bundle: { rewards: list(Sku) },
} satisfies Record<string, Form>;
export type DataKind = keyof typeof dataKinds;

export const stampSkus: readonly string[] = [SkuId.STAMP_IT, SkuId.GEMS_STAMP_IT];
export const SKUS_WITH_COINS_MULTIPLIERS: readonly string[] = [SkuId.COINS_MULTIPLIER, SkuId.COINS_MULTIPLIER_RANGE];
/** Which game after the purchase an SKU brings. */
export const luckySpinTypes: Readonly<Record<string, string>> = {
  [SkuId.MGAP_PAID]: 'MGAP',
  [SkuId.MGAP_PAID_LEGACY]: 'MGAP',
  [SkuId.MGAP_FREE]: 'MGAP',
  [SkuId.FIRE_MGAP_PAID]: 'FIRE_MGAP',
  [SkuId.FIRE_MGAP_WITH_SEED_PAID]: 'FIRE_MGAP',
  [SkuId.FIRE_MGAP_FREE]: 'FIRE_MGAP',
  [SkuId.GEMS_MGAP_PAID]: 'GEMS_MGAP',
  [SkuId.GEMS_MGAP_WITH_SEED_PAID]: 'GEMS_MGAP',
};
export const gemsLuckySpins: readonly string[] = [SkuId.GEMS_MGAP_PAID, SkuId.GEMS_MGAP_WITH_SEED_PAID];
export const coinsLuckySpins: readonly string[] = Object.keys(luckySpinTypes).filter((skuId) => !gemsLuckySpins.includes(skuId));

/** These are counted even when they come with a sub-SKU or without an amount. */
export const SKUS_WITH_AMOUNT: readonly string[] = [
  SkuId.COINS,
  SkuId.GEMS,
  SkuId.GLIM_BUCKS,
  SkuId.GLIM_CLUB_POINTS,
  SkuId.GLIM_VEVU_COINS,
  SkuId.CLAN_POINTS,
  SkuId.CLAN_DASH_BADGES,
  SkuId.POINTS_MARKET_TOKEN,
  SkuId.QUEST_MINI_GAME_PICK,
  SkuId.MACHINE_FEATURE_BONUS,
];

const skusOfKind: readonly (readonly [DataKind, readonly string[]])[] = [
  ['cards', [SkuId.GLIM_CARDS, SkuId.SHINY_CARD]],
  ['cardPack', [SkuId.CARD_PACK]],
  ['pachinko', [SkuId.PACHINKO]],
  ['miniGame', [SkuId.MINI_GAME]],
  ['duration', [SkuId.PIPVAULT, SkuId.QUEST_BOOSTER, SkuId.BLAST_SUPER_BOOM_BOOSTER]],
  ['booster', [SkuId.MEGA_BONANZA]],
  ['betBooster', [SkuId.BET_BOOSTER]],
  ['multiplier', [SkuId.BOARD_REWARD_MULTIPLIER, SkuId.TUMBLEFOLD_BOARD_REWARD_MULTIPLIER]],
  ['coinsMultiplier', SKUS_WITH_COINS_MULTIPLIERS],
  ['stars', [SkuId.TASTY_WILD]],
  ['stamp', stampSkus],
  ['stampCard', [SkuId.STAMP_CARDS_FREE_STAMPS]],
  ['luckySpin', Object.keys(luckySpinTypes)],
  ['bundle', [SkuId.STARTER_KIT]],
];
const ownKinds = new Map(skusOfKind.flatMap(([kind, ids]) => ids.map((id) => [id, kind] as const)));

export const isSignificant = (amount: number): boolean => Math.abs(amount) > 1e-9;

export function dataKindOf({ skuId, skuData: { amount, subSkuId, itemId, levelBarCoinsMultiplier } }: Sku): DataKind {
  const own = ownKinds.get(skuId);
  if (own) return own;
  const hasAmount = SKUS_WITH_AMOUNT.includes(skuId) || (!subSkuId && isSignificant(amount ?? 0));
  if (!hasAmount) return itemId === undefined ? 'plain' : 'item';
  if (itemId !== undefined) return 'itemAmount';
  return levelBarCoinsMultiplier === undefined ? 'amount' : 'levelBarCoins';
}

const amountKinds = new Set<DataKind>(['amount', 'itemAmount', 'levelBarCoins']);
export const hasAmount = (sku: Sku): boolean => amountKinds.has(dataKindOf(sku));

/** The item's data if it is of this kind: `getData(sku, 'booster')?.multiplier`. It never fails. */
export function getData<K extends DataKind>(sku: Sku, kind: K): Of<(typeof dataKinds)[K]> | undefined {
  const fits = kind === 'amount' ? hasAmount(sku) : dataKindOf(sku) === kind;
  return fits ? getAdditionalData(sku, dataKinds[kind]) : undefined;
}

/** Fields that only one feature knows: `getAdditionalData(sku, { boxType: text })`. Nothing where they make no sense. */
export function getAdditionalData<F extends Form>({ skuId, skuData }: Sku, form: F): Of<F> | undefined {
  try {
    return reader(form)(skuData, 'skuData');
  } catch (error) {
    log.error(`Type ${skuId} can't be casted to type ${Object.keys(form).join(', ')}`, error);
    return undefined;
  }
}

export const isCardMissing = (pack: Sku, card: string): boolean =>
  getData(pack, 'cardPack')?.parameters.missingCards.includes(card) ?? false;

export const amountOf = (sku: Sku): number => (hasAmount(sku) ? (sku.skuData.amount ?? 0) : 0);

export const getSkuAmount = (skus: readonly Sku[] | undefined, skuId: string): number =>
  sum((skus ?? []).map((sku) => (sku.skuId === skuId ? amountOf(sku) : 0)));
export const getCoinsAmount = (skus: readonly Sku[] | undefined): number => getSkuAmount(skus, SkuId.COINS);

/** That of the first such item alone. */
export function getRewardAmount(skus: readonly Sku[], skuId: string): number {
  const first = skus.find((sku) => sku.skuId === skuId);
  return first ? amountOf(first) : 0;
}

/** What they come to, an entry for each type in the order in which they first came. What has no amount counts as one. */
export const rewardsSummary = (skus: readonly Sku[]): { readonly rewardType: string; readonly value: number }[] =>
  [...new Set(skus.map(({ skuId }) => skuId))].map((rewardType) => ({
    rewardType,
    value: sum(skus.map((sku) => (sku.skuId === rewardType ? amountOf(sku) || 1 : 0))),
  }));

/** Bundles give way to what is in them. */
export const unpacked = (skus: readonly Sku[]): Sku[] =>
  skus.flatMap((sku) => {
    const inside = getData(sku, 'bundle')?.rewards;
    return inside?.length ? unpacked(inside) : sku;
  });

export type SubSkuType = 'DEFAULT' | 'FREE_SPINS' | 'COIN_GRAB';

/** Some services write them in short. */
const machineFeatures = new Map(Object.entries({ FS: 'FREE_SPINS', CG: 'COIN_GRAB' }));

/** "10-474-FREE_SPINS-25" is 25 free spins in machine 474. */
export function getMachineDataFromSubSku(subSkuId = ''): { machineId: number; featureType: string; featureAmount: number } {
  const [, machineId = 0, type = 'DEFAULT', featureAmount = 0] = /^\d+-(\d+)-(\w+)-(\d+)/.exec(subSkuId) ?? [];
  return { machineId: Number(machineId), featureType: machineFeatures.get(type) ?? type, featureAmount: Number(featureAmount) };
}

/** Items that differ only in their amount become one. */
export function mergeRewards(skus: readonly Sku[]): Sku[] {
  const byKind = new Map<unknown, Sku>();
  for (const sku of skus) {
    const kind = hasAmount(sku) ? `${sku.skuId} ${uniqueId(sku)} ${sku.skuData.itemId}` : sku;
    const before = byKind.get(kind);
    byKind.set(kind, before ? { ...before, skuData: { ...before.skuData, amount: amountOf(before) + amountOf(sku) } } : sku);
  }
  return [...byKind.values()];
}
