import { int, list, must, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';
import { type WedgeColor, wedgeColors } from './values.ts';

/** One that this client doesn't know yet is shown as red: the wheel needs all its wedges. */
const wedgeColor = (raw: unknown): WedgeColor => wedgeColors.find((color) => color === raw) ?? 'RED';

export const MegaBonusSettings = {
  /** Clockwise, the first one at the top. `amount` is the base amount with all that raises it; some servers leave that sum to us. */
  wedges: list({ id: int, color: wedgeColor, amountBase: num, amount: num }),
  /** 0.25 means 25 % more. */
  baseMultipliers: list({ name: text, multiplier: num }),
  /** These add the same amount to each wedge: at 0.25 the wheel pays 25 % more on average. The `tier` is that of the loyalty programme. */
  additionalMultipliers: list({ name: text, multiplier: num, amount: num, tier: text }),
};
export type MegaBonusSettings = Of<typeof MegaBonusSettings>;

/** What a held bonus of the wheel remembers. */
export const MegaBonusInfo = {
  configurationId: int,
  wedgeId: must(int),
  friendsWinAmount: num,
  pxsWinAmount: num,
  wedgeWinAmount: num,
  totalWinAmount: num,
  items: list(Sku),
  /** Wedges that have turned black for the next golden spin. */
  newBlackWedges: list(int),
};
export const MegaBonusSpinResult = { bonusId: must(text), ...MegaBonusInfo };
export type MegaBonusSpinResult = Of<typeof MegaBonusSpinResult>;

const WheelPromotions = {
  multipliers: list({ name: text, multiplier: num }),
  extraItems: list({ colors: list(must(oneOf(...wedgeColors))), sku: must(Sku) }),
};
export type WheelPromotions = Of<typeof WheelPromotions>;

export const MegaBonusServer = server('stage_data:time_bonuses_service_path', {
  /** What the promotions with these tags do to the wheel. */
  promotions: get('mega-bonus/promotions', { tags: list(text) }, WheelPromotions),
});

/** The one benefit of each option that sells a golden spin. */
export const GoldenSpinItem = { configurationId: int, promotionTag: text, maxWin: num };
