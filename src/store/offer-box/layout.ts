import { Category, logger } from '../../runtime/log.ts';

const log = logger('PaymentOfferBoxLayoutConfig', Category.PAYMENTS);

type OfferItemSize = 'SMALL' | 'MIDDLE' | 'LARGE';
interface OfferItemConfig {
  readonly itemSize: OfferItemSize;
  readonly title?: string;
  /** The addresses of its own grounds: while it is selected, and while it is not. */
  readonly backgrounds?: readonly [active: string, inactive: string];
  readonly hideSkuAmounts?: boolean;
}
export interface OfferBoxLayout {
  /** The ids of the options that are shown in each size. */
  readonly small: readonly number[];
  readonly middle: readonly number[];
  readonly big: readonly number[];
  readonly selectedOptionId: number;
  /** What the big option leads with, in place of its main benefit. */
  readonly bigOptionMainSkus?: readonly string[];
  readonly items?: readonly OfferItemConfig[];
}

/** The last one of that size, or else the first of all. */
export const getItemConfig = ({ items = [] }: OfferBoxLayout, size: OfferItemSize): OfferItemConfig | undefined =>
  items.findLast(({ itemSize }) => itemSize === size) ?? items[0];

export function getSize({ small, middle, big }: OfferBoxLayout, optionId: number): OfferItemSize {
  if (small.includes(optionId)) return 'SMALL';
  if (middle.includes(optionId)) return 'MIDDLE';
  if (big.includes(optionId)) return 'LARGE';
  log.error(`Not found item size for optionId ${optionId}. Small size was returned.`);
  return 'SMALL';
}
