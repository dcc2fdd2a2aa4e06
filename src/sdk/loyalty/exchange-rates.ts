import { KestrunePopupEvent } from './events.ts';
import type { KestruneResponseModel } from './models.ts';
import { list, model, type ModelValidator, section } from './validator.ts';

/** Whole hundredths. The tiny amount makes up for prices such as 19.99, which times 100 are a little less than 1999. */
const hundredths = (price: number) => Math.floor(price * 100 + 1e-6);

export class PricePointModel extends model('pricePointObj', {
  getLowerBound: ['lowerBound', 'numberField'],
  getUpperBound: ['upperBound', 'numberField'],
  getBaseRate: ['baseRate', 'numberField'],
}) {
  constructor(source: unknown, validator: ModelValidator) {
    super(source, validator);
    validator.assert(this.getLowerBound() <= this.getUpperBound(), 'Lower bounds must equal or lower than upper bounds.');
  }
  isPriceInBounds(price: number): boolean {
    return hundredths(this.getLowerBound()) <= hundredths(price) && hundredths(price) <= hundredths(this.getUpperBound());
  }
}

export class BonusMultiplierModel extends model('bonusMultiplierObj', {
  getRates: list('rates', PricePointModel),
  getBonusMultiplier: ['bonusMultiplier', 'notNegativeNumberField'],
}) {
  /** The last one serves every price that is in no other. */
  getExchangeRangeForAmount(price: number): PricePointModel | undefined {
    return (
      this.getRates()
        .slice(0, -1)
        .find((range) => range.isPriceInBounds(price)) ?? this.getRates().at(-1)
    );
  }
}

export class ExchangeRateModel extends model('exchangeRateObj', {
  getStatusPoints: section('statusPoints', BonusMultiplierModel),
  getRewardCredits: section('rewardCredits', BonusMultiplierModel),
  getExpiration: ['expiration', 'notNegativeIntegerField'],
  getCurrency: ['currency', 'existStringField'],
}) {}

const convert = (rates: BonusMultiplierModel, amount: number) =>
  Math.round((rates.getExchangeRangeForAmount(amount)?.getBaseRate() ?? 0) * amount * (1 + rates.getBonusMultiplier()));

interface Owner {
  getKestruneResponseData(): KestruneResponseModel | undefined;
  getCurrentTimestampOnServer(): number;
  readonly popup: { readonly onDataFromPopupCallback: ((notice: string) => void) | undefined };
}

/** What a purchase brings, by the newest rates. Before there are any, nothing. */
export class ExchangeRate {
  constructor(private readonly owner: Owner) {}

  isExchangeRateExpired(): boolean {
    const rates = this.owner.getKestruneResponseData()?.getExchangeRate();
    return !rates || this.owner.getCurrentTimestampOnServer() >= rates.getExpiration();
  }
  getStatusPointsForAmount(amount: number): number {
    const data = this.owner.getKestruneResponseData();
    return data ? convert(data.getExchangeRate().getStatusPoints(), amount) : 0;
  }
  getRewardCreditsForAmount(amount: number): number {
    const data = this.owner.getKestruneResponseData();
    if (!data) return 0;
    const credits = convert(data.getExchangeRate().getRewardCredits(), amount);
    const cap = data.getConfig().getRewardCreditsCap();
    if (credits <= cap) return credits;
    this.owner.popup.onDataFromPopupCallback?.(KestrunePopupEvent.RC_CAPPED);
    return cap;
  }
}
