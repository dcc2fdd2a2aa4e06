import { sum } from '../../runtime/numbers.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { type Sku, skuOf } from '../../store/rewards/api.ts';
import type { HeroCardPack, HeroGamePreview, HeroGameReward } from './server.ts';

export interface LionModel {
  readonly heroLevel: number;
  readonly timerTime: number;
  readonly wedgeRanges: readonly number[];
}
export const lionModel = ({ info: { level, duration }, wedges }: HeroGamePreview): LionModel => ({
  heroLevel: level,
  timerTime: duration,
  wedgeRanges: wedges.map(({ wedgeId }) => wedgeId),
});

export interface HeroReward {
  readonly coinsCount: number;
  readonly gemsCount: number;
  readonly coinsMultiplier: number;
  readonly totalCoinsCount: number;
}
export function rewardModel({ info: { coinsAmount, coinsMultiplier }, rewards }: HeroGameReward): HeroReward {
  const total = (wanted: string) => sum(rewards.map(({ info: { skuId, skuValue } }) => (skuId === wanted ? skuValue : 0)));
  return { coinsCount: coinsAmount, gemsCount: total(SkuId.GEMS), coinsMultiplier, totalCoinsCount: total(SkuId.COINS) };
}
/** Everything that the game has brought. */
export const skusOf = ({ rewards }: HeroGameReward): Sku[] => rewards.map(({ info: { skuId, skuValue } }) => skuOf(skuId, skuValue));

/** The pack that a basket held, by its name or by the cards that it has brought. Nothing where the server has paid something else. */
export function wonPack(packs: readonly HeroCardPack[], { info, rewards }: HeroGameReward): HeroCardPack | undefined {
  const cards = sum(rewards.map(({ info: { skuId, skuValue } }) => (skuId === SkuId.GLIM_CARDS ? skuValue : 0)));
  return packs.find(({ PackageId }) => PackageId === info.PackageId) ?? packs.find(({ TotalCount }) => TotalCount === cards);
}

/** What a lion of each level shows: when the game opens, and with the reward. */
const looks = {
  1: ['Coins', 'Coins'],
  2: ['CoinsAndGems', 'CoinsGems'],
  3: ['CoinsAndGems', 'CoinsGemsMultiplier'],
} as const;
export const looksOf = (heroLevel: number): (typeof looks)[keyof typeof looks] => looks[heroLevel as keyof typeof looks] ?? looks[1];

export const hasMultiplier = (heroLevel: number, { coinsMultiplier }: HeroReward): boolean => heroLevel === 3 && coinsMultiplier > 0;

/** To the nearest whole number, and from the middle to the even one. */
function roundToEven(value: number): number {
  const floor = Math.floor(value);
  const rest = value - floor;
  return rest === 0.5 ? floor + (floor % 2) : Math.round(value);
}
export const multipliedCoins = ({ coinsCount, coinsMultiplier }: HeroReward): number => roundToEven(coinsCount * (coinsMultiplier + 1));
