/** The rules of the draw, which the client shows as the server plays them. */

import { sum } from '../../runtime/numbers.ts';
import type { Of } from '../../runtime/record.ts';
import type { LottoBall, LottoBoosts } from '../../store/time-bonuses/api.ts';

export type Ball = Of<typeof LottoBall>;
export type Boosts = Of<typeof LottoBoosts>;

/** After the name of a loyalty tier it makes the state of its badge: "GOLDFree". */
export const FREE_BADGES_SUFIX = 'Free';

/** The colour of the golden ball, which some promotions raise alone. */
export const GOLDEN_COLOR = 7;

/** The first is the one at the top. As seen from the middle of the globe. */
export const ballPlaces: readonly (readonly [x: number, y: number])[] = [
  [0, -196],
  [102, 154],
  [-102, 154],
  [160, 72],
  [-160, 72],
  [58, 56],
  [-58, 56],
  [132, -40],
  [-132, -40],
  [58, -114],
  [-58, -114],
  [0, -28],
  [0, 140],
];

export const promotionIds = {
  allBalls: 'LOTTO_PREMIUM_MULTIPLY_ALL',
  goldenBall: 'LOTTO_PREMIUM_MULTIPLY_PREMIUM',
  extraBall: 'LOTTO_PREMIUM_EXTRA_BALL',
} as const;
export type PromotionId = (typeof promotionIds)[keyof typeof promotionIds];

export interface Promotions {
  /** Factors: 1.5 brings half as much again, 0 counts as absent. */
  readonly promotionAllMultiplier: number;
  readonly promotionGoldenMultiplier: number;
}

/** One run's multipliers, for screen and badges. */
export interface LottoBonusInitData extends Boosts, Promotions {
  /** Several options are for sale on the screen. */
  readonly isOfferBoxAvailable: boolean;
  readonly isInnerCircleIndicationActive: boolean;
  /** Coins of the plain bonus, which each ball multiplies. */
  readonly specialBonusBaseValue: number;
}

/** A sum that is whole must not lose one because its factors are fractions. */
const wholeCoins = (value: number) => Math.floor(value + 1e-9 * Math.max(1, value));

/** What a ball pays, in times the base: VIP and club add to each other, the loyalty tier multiplies their sum. */
export const calculateFinalMultiplier = (
  { prasMultiplier, glimClubMultiplier, pxsMultiplier }: Pick<Boosts, 'prasMultiplier' | 'glimClubMultiplier' | 'pxsMultiplier'>,
  multiplier: number,
): number => wholeCoins(multiplier * (1 + prasMultiplier + glimClubMultiplier) * (1 + pxsMultiplier));

export const promoted = ({ multiplier, colorId }: Ball, { promotionAllMultiplier, promotionGoldenMultiplier }: Promotions): number =>
  Math.round(multiplier * Math.max(1, promotionAllMultiplier) * (colorId === GOLDEN_COLOR ? Math.max(1, promotionGoldenMultiplier) : 1));

/** The coins of the free draw after each badge. The last are those that the server pays. */
export function coinsAfterBadges(multipliedBonusValue: number, { pxsMultiplier, glimClubMultiplier, prasMultiplier }: Boosts) {
  const withTier = multipliedBonusValue * (1 + pxsMultiplier);
  return {
    tier: wholeCoins(withTier),
    club: wholeCoins(withTier * (1 + glimClubMultiplier)),
    vip: wholeCoins(withTier * (1 + glimClubMultiplier + prasMultiplier)),
  };
}

/** Strong balls multiply what the others have won, by their sum. */
export const deluxeCoins = (baseValue: number, boosts: Boosts, winBalls: readonly Ball[], strongBalls: readonly Ball[]) => {
  const regular = baseValue * sum(winBalls.map(({ multiplier }) => calculateFinalMultiplier(boosts, multiplier)));
  return { regular, total: regular * (sum(strongBalls.map(({ multiplier }) => multiplier)) || 1) };
};

interface DeluxeBalls {
  readonly ballModels: readonly Ball[];
  readonly winBallsCount: number;
  readonly strongBalls: readonly Ball[];
  readonly winStrongBallsCount: number;
}
const best = (balls: readonly Ball[], count: number) => balls.toSorted((a, b) => b.multiplier - a.multiplier).slice(0, count);

/** The most that a deluxe draw can bring. */
export function maxDeluxeWin(baseValue: number, boosts: Boosts, promotions: Promotions, balls: DeluxeBalls): number {
  const raised = balls.ballModels.map((ball) => ({ ...ball, multiplier: promoted(ball, promotions) }));
  return deluxeCoins(baseValue, boosts, best(raised, balls.winBallsCount), best(balls.strongBalls, balls.winStrongBallsCount)).total;
}
