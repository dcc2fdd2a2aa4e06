import { SkuId } from '../../runtime/server/kinds.ts';
import { type Sku, stampSkus } from '../rewards/sku.ts';

/** These stand beside a box or a price, not in a list. */
export const isSideBenefit = ({ skuId }: Sku): boolean => skuId === SkuId.COCKTAIL_BONUS || stampSkus.includes(skuId);
