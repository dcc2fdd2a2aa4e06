import { list, must, num, text } from '../../runtime/record.ts';

const PricePoint = { lowerBound: must(num), upperBound: must(num), baseRate: must(num) };
const BonusMultiplier = { bonusMultiplier: must(num), rates: must(list(PricePoint)) };

/** What a purchase brings: by its price, for each unit of the currency. */
export const LoyaltyExchangeRate = {
  expiration: num,
  currency: must(text),
  statusPoints: must(BonusMultiplier),
  rewardCredits: must(BonusMultiplier),
};

/** What has brought the player into another tier. */
export const LoyaltyTransaction = {
  timestamp: must(num),
  sourceApp: must(text),
  source: must(text),
  amount: num,
  currency: must(text),
  transactionId: must(text),
};
