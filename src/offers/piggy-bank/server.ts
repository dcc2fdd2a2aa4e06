import { anything, flag, int, list, maybe, must, nameIn, num, type Of, oneOf, or, text } from '../../runtime/record.ts';
import { get, message, server } from '../../runtime/server.ts';
import { paymentPageTypes } from '../../runtime/server/kinds.ts';
import { Sku } from '../../store/rewards/api.ts';

const Promotion = { id: text, type: text, multiplier: or(num, 1), expireInMillis: or(num, -1) };

const SkuEntry = {
  skuId: must(text),
  skuData: anything,
  promotions: list({ ...Promotion, extraAmount: num, data: anything }),
  coupons: list({ type: text, multiplier: or(num, 1), extraAmount: num }),
};

export const PiggyEntry = {
  id: must(text),
  type: must(oneOf('coins', 'cards', 'gems')),
  /** From 0 on, the piggy is coming soon. */
  startInMillis: or(num, -1),
  /** Below 0, it stays. */
  expireInMillis: or(num, -1),
  fillPercentage: num,
  capReached: flag,
  breakingLimitReached: flag,
  paymentPageTypeId: nameIn(paymentPageTypes),
  rewards: list(SkuEntry),
  contributionPromotions: list(Promotion),
  assets: { scrollPiggyImageUrl: text, singlePiggyImageUrl: text, stageImageUrl: text, marketingBadgeUrl: text, piggyIconUrl: text },
};
export type PiggyEntry = Of<typeof PiggyEntry>;

const Info = maybe({ piggies: list(PiggyEntry), bundlePaymentPageTypeId: nameIn(paymentPageTypes) });
export type Info = Of<typeof Info>;

const CardsProgression = {
  id: text,
  milestones: { achieved: list({ index: int, rewards: list(Sku) }), next: maybe({ rewards: list(Sku), progressPercentage: num }) },
  seedRewards: list(Sku),
};
export type CardsProgression = Of<typeof CardsProgression>;

export const PiggyServer = server('stage_data:piggy_bank_v2_service_path', {
  info: get('piggy/info', {}, Info),
  update: get('piggy/update', { piggyId: must(text) }, PiggyEntry),
  cards: get('piggy/cards', { piggyId: must(text) }, CardsProgression),
});

/** Some have been bought, perhaps on another device: prices change with them. */
export const PiggiesBroken = message('piggy.broken', {}, 'UNHEARD');

/** The piggies that a spin has fed. */
export const PiggiesFilled = message('piggy.filled', { piggies: list(PiggyEntry) }, 'UNHEARD');
