import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { anything, endsIn, lenient, list, maybe, moment, must, nameIn, num, type Of, text } from '../../../runtime/record.ts';
import { reader } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';
import { getGifts } from '../../../store/requests/api.ts';

const log = logger('GiftCoupons', Category.FEATURE);

/** What a gift is, by the server's numbers. */
export const couponTypes = {
  UNKNOWN: 0,
  /** Coins from a friend. */
  USER_TO_USER_COINS: 1,
  /** A gift card: somebody has bought something, and their friends get a share. */
  GIFT_AFTER_PURCHASE: 2,
  /** Nobody knows what is in it before it is collected. */
  MYSTERY_GIFT: 3,
  /** Cards of an album. */
  GLIM_CARDS: 4,
  /** From the house, by a link. */
  SYSTEM_TO_USER_COINS: 5,
} as const;
export type CouponType = keyof typeof couponTypes;

/** Gifts that are counted together, and stand together in the inbox. */
export const couponGroups = {
  UNKNOWN: 0,
  FRIEND_GIFTS: 1,
  GIFT_AFTER_PURCHASE: 2,
  MYSTERY_GIFTS: 3,
  CARD_GIFTS: 4,
  HOUSE_GIFTS: 5,
} as const;
export type CouponGroup = keyof typeof couponGroups;

export const isGiftCardType = (type: CouponType): boolean => type === 'GIFT_AFTER_PURCHASE';
/** Its quantity is coins. */
export const paysCoins = (type: CouponType): boolean => type === 'USER_TO_USER_COINS' || isGiftCardType(type);

/** A gift that waits until the player collects it. */
export const GiftCoupon = {
  groupId: nameIn(couponGroups),
  senderSnId: text,
  senderFirstName: text,
  senderLastName: text,
  token: must(text),
  typeId: nameIn(couponTypes),
  giftRewardType: text,
  quantity: num,
  /** Nothing depends on it, so a gift counts whatever its form. */
  createdDate: lenient(moment),
  endsIn: maybe(endsIn),
  payload: lenient({ cards: list(anything) }),
};
export type GiftCoupon = Of<typeof GiftCoupon>;

/** None could be made. */
export const EMPTY_COUPON: GiftCoupon = Object.freeze({
  groupId: 'UNKNOWN',
  senderSnId: '',
  senderFirstName: '',
  senderLastName: '',
  token: '',
  typeId: 'UNKNOWN',
  giftRewardType: '',
  quantity: 0,
  createdDate: 0,
  endsIn: undefined,
  payload: undefined,
});

/** Gifts have come or gone, perhaps in another window. `sender` is there when a friend has just given one. */
export const GiftsChanged = message('gifts.changed', { sender: text, typeId: nameIn(couponTypes), quantity: num });

const readCoupon = reader(GiftCoupon);

/** One that makes no sense is left out: the others are the player's all the same. */
function readCoupons(raw: readonly unknown[]): GiftCoupon[] {
  return raw.flatMap((one) => {
    try {
      return readCoupon(one, 'coupon');
    } catch (error) {
      log.warn('A gift cannot be read', error);
      return [];
    }
  });
}

/** Friends may have given something without the server telling. */
const freshMs = minutes(5);

/** The gifts that the player can collect, the newest first. */
export const giftCoupons = live(
  { ask: async (session: Host) => readCoupons(await getGifts(session)) },
  { freshUntil: () => clock.now() + freshMs, follow: (now, session) => void session.on(GiftsChanged, () => now.refresh()) },
);
