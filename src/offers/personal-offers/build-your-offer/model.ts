import type { PaymentPage } from '../../../store/pages/api.ts';
import { Sku } from '../../../store/rewards/api.ts';
import type { ByoRecord } from './server.ts';

/** What kind of thing an item is, by the number that the server sends. */
export const byoSkuTypes = { COINS: 1, GEMS: 2, BOOSTER: 3, EXTRA: 4 } as const;
type ByoSkuType = keyof typeof byoSkuTypes;
const typeOf = (value: unknown) => (Object.keys(byoSkuTypes) as ByoSkuType[]).find((name) => String(byoSkuTypes[name]) === String(value));

export interface ByoSku {
  /** Within the offer. */
  readonly id: string;
  readonly type: ByoSkuType;
  readonly sku: Sku;
}
interface ByoModel {
  readonly skus: readonly ByoSku[];
  /** So many of them make an offer. */
  readonly picks: number;
}

/** Nothing where not one item can be used. */
export function buildByoModel({ skus, picks }: ByoRecord): ByoModel | undefined {
  const known = new Map<string, ByoSku>();
  for (const { id, skuId, type: number, skuData } of skus) {
    const type = typeOf(number);
    const isUsable = id !== undefined && id !== '' && id !== 0 && skuId !== undefined && type !== undefined;
    if (isUsable && !known.has(String(id))) known.set(String(id), { id: String(id), type, sku: Sku({ skuId, skuData }) });
  }
  return known.size > 0 ? { skus: [...known.values()], picks } : undefined;
}

/** Whether the page still sells what the player has built. */
export function isSamePage(before: PaymentPage | undefined, refreshed: PaymentPage | undefined): boolean {
  const [old, now] = [before?.firstOption, refreshed?.firstOption];
  if (!old || !now || now.benefits.length === 0) return false;
  return (['optionId', 'pageAttributeId', 'paymentPageId', 'paymentPageType'] as const).every((field) => old[field] === now[field]);
}
