import { clock } from '../../../runtime/clock.ts';
import { flag, int, lenient, maybe, num, type Of, reader, text } from '../../../runtime/record.ts';
import type { BonusType } from '../../../runtime/server/kinds.ts';
import { amountOf, getCoinsAmount, type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { getBonusInfo, rewardsOf, type UserBonus } from '../../../store/user-bonuses/api.ts';
import { type GiftCoupon, paysCoins } from '../gifts/api.ts';

const SocialStreak = { streakDays: int, partnerAvatarUrl: text, partnerName: text };
/** What bonuses say beyond their items: each field belongs to one feature. */
const AdditionalData = {
  cashbackType: text,
  cashbackVip: flag,
  /** Of the level-rush rally. */
  levelUpMilestone: maybe(int),
  ...SocialStreak,
  iconUrl: text,
  isAvatarIcon: flag,
  machineName: text,
  message: text,
  /** Gifts that have waited since an older version are told so. */
  socialStreak: maybe(SocialStreak),
};
type AdditionalData = Of<typeof AdditionalData>;
const milestoneIn = lenient({ levelUpMilestone: maybe(num) });

/** A gift from a friend. */
export interface CouponInboxItem extends Omit<GiftCoupon, 'payload' | 'endsIn'> {
  readonly dataSourceType: 'COUPON';
  readonly id: string;
  readonly cards: readonly unknown[] | undefined;
  readonly cardsAmount: number;
  readonly coinsAmount: number;
  readonly endsAt: number | undefined;
}
/** A bonus that the server holds. */
export interface BonusInboxItem {
  readonly dataSourceType: 'BONUS';
  readonly id: string;
  readonly bonus: UserBonus;
  readonly bonusType: BonusType;
  readonly bonusId: string;
  readonly skuUnits: readonly Sku[];
  /** What it is mainly. */
  readonly main: Sku;
  readonly coinsAmount: number;
  readonly data: AdditionalData;
  readonly endsAt: number | undefined;
}
export type InboxItem = CouponInboxItem | BonusInboxItem;

export function couponItem({ payload, endsIn, ...coupon }: GiftCoupon): CouponInboxItem {
  const { token, typeId, quantity } = coupon;
  return {
    ...coupon,
    dataSourceType: 'COUPON',
    id: token,
    cards: payload?.cards,
    cardsAmount: payload?.cards.length ?? 0,
    coinsAmount: paysCoins(typeId) ? quantity : 0,
    endsAt: endsIn,
  };
}

export function bonusItem(bonus: UserBonus): BonusInboxItem {
  const skuUnits = rewardsOf(bonus);
  const main = skuUnits[0] ?? skuOf(SkuId.COINS, bonus.coins);
  const data = getBonusInfo(bonus, AdditionalData) ?? reader(AdditionalData)({});
  // A board of the rally says itself which one it is.
  const levelUpMilestone = data.levelUpMilestone ?? milestoneIn(main.skuData)?.levelUpMilestone;
  return {
    dataSourceType: 'BONUS',
    id: bonus.bonusId || bonus.bonusType,
    bonus,
    bonusType: bonus.bonusType,
    bonusId: bonus.bonusId,
    skuUnits,
    main,
    coinsAmount: getCoinsAmount(skuUnits),
    data: { ...data, ...data.socialStreak, levelUpMilestone },
    endsAt: bonus.endsIn,
  };
}

export const isExpired = ({ endsAt = Infinity }: InboxItem, now = clock.now()): boolean => now >= endsAt;
export const mainSkuAmount = ({ main }: BonusInboxItem): number => amountOf(main);

/** No bonus: it has no id of its own, since the server makes one only when it is collected. */
export const EMPTY_BONUS: UserBonus = Object.freeze({
  bonusId: '',
  bonusType: 'UNKNOWN',
  coins: 0,
  skuUnitResults: [],
  bonusInfo: undefined,
  endsIn: undefined,
});

interface ReceivedBonus {
  readonly bonusTypeId: BonusType;
  readonly skuUnits: readonly { readonly skuId: string; readonly amount: number }[];
}
/** The mascot's gift comes in a form of its own. It has begun, and never ends. */
export const convertNessaBonus = ({ bonusTypeId, skuUnits }: ReceivedBonus): UserBonus =>
  bonusTypeId !== 'NESSA_BONUS'
    ? EMPTY_BONUS
    : {
        ...EMPTY_BONUS,
        bonusType: bonusTypeId,
        skuUnitResults: skuUnits.map(({ skuId, amount }) => ({
          skuUnit: skuOf(skuId, amount),
          rewardResult: { statusCode: 0, result: '' },
        })),
      };

/** Which bonuses a rule is for. */
interface BonusFilter {
  readonly bonusType: BonusType;
  /** What they must mainly be; anything unless said. */
  readonly skus?: readonly string[];
}
export const matches = ({ bonusType, skus }: BonusFilter, item: InboxItem): item is BonusInboxItem =>
  item.dataSourceType === 'BONUS' && item.bonusType === bonusType && (skus?.includes(item.main.skuId) ?? true);
