/** Which states of its scene a benefit view enters for an item. */

import { SkuId } from '../../runtime/server/kinds.ts';
import type { Sku } from '../rewards/sku.ts';

type BenefitSize = 'SMALL' | 'MEDIUM' | 'LARGE';
export type BenefitViewType = 'FULL' | 'REGULAR' | 'COMPACT';
type IconNode = 'benefitsContainer' | 'benefitsContainerDiscount' | 'giftContainer';
type IconState = readonly [node: IconNode, state: string];

const sizedLooks = { [SkuId.COINS]: 'Coins', [SkuId.GEMS]: 'Gems', [SkuId.GLIM_CARDS]: 'GlimCards' } as Record<string, string>;
const sizeEndings: Record<string, string> = {
  'MEDIUM FULL': '',
  'MEDIUM REGULAR': '',
  'LARGE FULL': 'LargeNewBb',
  'LARGE REGULAR': 'SmallNewBb',
};
/** Which set of texts the large view shows. */
export const textLooks = ['Plain', 'LargeNewBb', 'SmallNewBb'] as const;
export const textLookOf = ({ size, viewType }: BenefitLook) =>
  textLooks.find((look) => look === sizeEndings[`${size} ${viewType}`]) ?? 'Plain';

export const sizedStates = Object.values(sizedLooks).flatMap((look) =>
  [...new Set(Object.values(sizeEndings))].map((ending) => look + ending),
);

/** By the kind of stamp: its state alone, and doubled. Gems have no diamond stamps. */
export const stampLooks: Readonly<Record<string, readonly [single: string, double: string]>> = {
  COINS_REGULAR: ['StampIt', 'StampItDouble'],
  COINS_GOLDEN: ['StampItGolden', 'StampItGoldDouble'],
  COINS_DIAMOND: ['StampItDiamond', 'StampItDiamondDouble'],
  COINS_RED_DIAMOND: ['StampItRedDiamond', 'StampItRedDiamondDouble'],
  COINS_EXTREME: ['StampItExtreme', 'StampItExtremeDouble'],
  GEMS_REGULAR: ['StampItGems', 'StampItGemsDouble'],
  GEMS_GOLDEN: ['StampItGemsGolden', 'StampItGemsGoldDouble'],
  GEMS_EXTREME: ['StampItGemsExtreme', 'StampItGemsExtremeDouble'],
};
const stampCurrencies: Record<string, string> = { [SkuId.STAMP_IT]: 'COINS', [SkuId.GEMS_STAMP_IT]: 'GEMS' };

/** A stamp names its kind in its sub-SKU, "LEGACY_COINS_GOLDEN_DOUBLE", or only has a `stampType`. */
function stampState({ skuId, skuData: { subSkuId = '', stampType = 'REGULAR' } }: Sku): string | undefined {
  if (!stampCurrencies[skuId]) return undefined;
  const [, kind = `${stampCurrencies[skuId]}_${String(stampType)}`, count] = /^(?:LEGACY_)?(\w+)_(SINGLE|DOUBLE)$/.exec(subSkuId) ?? [];
  return stampLooks[kind]?.[count === 'DOUBLE' ? 1 : 0];
}

export const giftStates = [...[1, 2, 3, 4, 5, 6].map((card) => `ShowCard${card}`), 'ShowCardMGAP'];
function giftState({ skuId, skuData: { subSkuId = '' } }: Sku): string | undefined {
  const [, card] = /^GIFT_AFTER_PURCHASE_OPTION_([1-6])$/.exec(subSkuId) ?? [];
  return card ? `ShowCard${card}` : skuId === SkuId.GIFR_CARDMGAP ? 'ShowCardMGAP' : undefined;
}

const sideLooks: Record<string, string> = { [SkuId.COCKTAIL_BONUS]: 'CocktailBonus', [SkuId.STAMP_IT]: 'RegularStamp' };

export type BenefitViewKind = 'large' | 'small' | 'left' | 'right';
export interface BenefitLook {
  readonly size?: BenefitSize;
  readonly viewType?: BenefitViewType;
}

/** Nothing where the item wears its usual icon; an empty list where the view should know it, but not in this size. */
export function iconStatesOf(
  kind: BenefitViewKind,
  sku: Sku,
  { size = 'SMALL', viewType = 'COMPACT' }: BenefitLook,
): IconState[] | undefined {
  const [sized, ending] = [sizedLooks[sku.skuId], sizeEndings[`${size} ${viewType}`]];
  if (kind === 'large' && sized)
    return ending === undefined
      ? []
      : [
          ['benefitsContainer', sized + ending],
          ['benefitsContainerDiscount', sized + ending],
        ];
  const gift = giftState(sku);
  if (gift) return [['giftContainer', gift]];
  const stamp = stampState(sku);
  const state = kind === 'right' && (!stamp || stamp === 'StampIt') ? sideLooks[sku.skuId] : stamp;
  return state ? [['benefitsContainer', state]] : undefined;
}

/** Of items without a state of their own, which wear their usual icon: those that are counted leave room for the number. */
export const skuHandlerStates = { countable: 'SkuHandlerCountable', uncountable: 'SkuHandlerUncountable' } as const;

export const iconStates = [
  'Default',
  ...Object.values(skuHandlerStates),
  ...sizedStates,
  ...Object.values(stampLooks).flat(),
  ...Object.values(sideLooks),
];
export const rarenessStates = ['Hidden', 'ShowInfo', 'ShowInfoSmall', 'ShowRarenessDiscount', 'ShowRarenessDiscountSmall'];
export const rarenessState = (kind: BenefitViewKind, viewType: BenefitViewType, isUpgraded: boolean): string =>
  (isUpgraded ? 'ShowRarenessDiscount' : 'ShowInfo') + (kind === 'large' && viewType === 'REGULAR' ? 'Small' : '');
