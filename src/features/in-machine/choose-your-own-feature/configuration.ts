import type { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { getBenefitOfSku, type PaymentPage } from '../../../store/pages/api.ts';
import { SoldSeries } from './server.ts';

export interface PaymentDetails {
  readonly cost: number;
  /** Before discounts. */
  readonly oldCost: number;
  readonly pageAttributeId: number;
}
/** By the number of free spins. */
export type Prices = ReadonlyMap<number, PaymentDetails>;

export interface MultiplierSpins {
  readonly multiplierOptionName: string;
  readonly minFS: number;
  readonly maxFS: number;
}

/** What can be chosen in one mode. */
export interface Configuration {
  readonly multiplierSpinsData: readonly MultiplierSpins[];
  readonly multipliersAndPricesPerFS: ReadonlyMap<string, Prices>;
}

const seriesIn = reader(SoldSeries);

/** By mode. The smallest multiplier comes first. */
export function configurationsOf({ options }: PaymentPage): ReadonlyMap<number, Configuration> {
  const sold = options
    .flatMap((option) => {
      const item = getBenefitOfSku(option, SkuId.MACHINE_FEATURE);
      return item ? [{ option, ...seriesIn(item.skuData) }] : [];
    })
    .toSorted((a, b) => a.multiplier - b.multiplier || a.freeSpins - b.freeSpins);
  const modes = new Map<number, Map<string, Map<number, PaymentDetails>>>();
  for (const { option, mode, multiplierOption, freeSpins } of sold) {
    const multipliers = modes.get(mode) ?? modes.set(mode, new Map()).get(mode)!;
    const prices = multipliers.get(multiplierOption) ?? multipliers.set(multiplierOption, new Map()).get(multiplierOption)!;
    const { cost, oldCost, pageAttributeId } = option;
    prices.set(freeSpins, { cost, oldCost: Math.max(cost, oldCost), pageAttributeId });
  }
  return new Map(
    [...modes]
      .toSorted(([a], [b]) => a - b)
      .map(([mode, multipliersAndPricesPerFS]) => [
        mode,
        {
          multipliersAndPricesPerFS,
          multiplierSpinsData: Array.from(multipliersAndPricesPerFS, ([multiplierOptionName, prices]) => ({
            multiplierOptionName,
            minFS: Math.min(...prices.keys()),
            maxFS: Math.max(...prices.keys()),
          })),
        },
      ]),
  );
}

/** Of options that cost the same, the first. */
export function mostExpensiveAffordable(prices: Prices, balance: number): readonly [freeSpins: number, PaymentDetails] | undefined {
  let best: readonly [number, PaymentDetails] | undefined;
  for (const option of prices) if (option[1].cost <= balance && option[1].cost > (best?.[1].cost ?? -1)) best = option;
  return best;
}

type OfferType = 'UNKNOWN' | 'MASCOT';
export interface OfferChoice {
  readonly chooseYourOwnFeaturePaymentDetails: PaymentDetails;
  readonly multipliers: string;
  readonly numberOfFreeSpins: number;
  readonly offerType: OfferType;
}
const noOffer: OfferChoice = {
  chooseYourOwnFeaturePaymentDetails: { cost: 0, oldCost: 0, pageAttributeId: 0 },
  multipliers: '',
  numberOfFreeSpins: 0,
  offerType: 'UNKNOWN',
};

/**
 * The dearest series that the player can pay with a multiplier that chance draws. One with which they can pay none is taken
 * out of `options`, and the answer is an offer of no free spins: draw again while there are others.
 */
export function getOptionThatUserAffordsFromRandomMultiplier(
  options: Map<string, Prices>,
  balance: number,
  offerType: OfferType,
  random: Random,
): OfferChoice {
  const multipliers = random.pick([...options.keys()]);
  const best = multipliers === undefined ? undefined : mostExpensiveAffordable(options.get(multipliers)!, balance);
  if (multipliers === undefined || !best) {
    options.delete(multipliers ?? '');
    return noOffer;
  }
  const [numberOfFreeSpins, chooseYourOwnFeaturePaymentDetails] = best;
  return { chooseYourOwnFeaturePaymentDetails, multipliers, numberOfFreeSpins, offerType };
}
