import { byKey, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** What one tap gives. A tile is one of those that close a sphere. */
const TapReward = { type: oneOf('NOTHING', 'COINS', 'GEMS', 'TILE', 'JACKPOT'), amount: num, sphereId: int };
export type TapReward = Of<typeof TapReward>;
const Sphere = { sphereId: int, sku: must(Sku) };
export type Sphere = Of<typeof Sphere>;
/** By the ids of the spheres: the tiles that are broken. */
const Tiles = byKey(list(int));

/** A sphere opens when so many tiles are broken. */
export const tilesOfSphere = 6;

/** One round. */
export const TapsGamePlayModel = {
  /** One for each tap, in their order. */
  rewards: list(TapReward),
  /** In seconds, as all times here. */
  gameTime: int,
  sphereModel: list(Sphere),
  initTiles: Tiles,
  withVibration: flag,
  /** For members of the inner circle. */
  extraTime: int,
  jackpotValue: num,
  isPromo: flag,
  promoExtraTime: int,
  highScore: int,
};
export type TapsGamePlayModel = Of<typeof TapsGamePlayModel>;

/** What the second round would bring. */
const TapsGamePremiumRoundInfoModel = {
  totalJackpotWinValue: num,
  sphereModel: list(Sphere),
  extraTime: int,
  finalTiles: Tiles,
  coinsUpTo: num,
  gemsUpTo: num,
  isPromo: flag,
  promoExtraTime: int,
  promoTilesCount: int,
  onlyPromoTiles: Tiles,
  beforePromoTiles: Tiles,
};

/** How a round has ended, as the server counts it. */
export const TapsGameFinishModel = {
  totalCoinsWinValue: num,
  totalGemsWinValue: num,
  totalJackpotWinValue: num,
  /** The spheres that have opened. */
  sphereModel: list(Sphere),
  premiumRoundInfoModel: TapsGamePremiumRoundInfoModel,
  /** The second round costs nothing. */
  isPremiumRoundOnUs: flag,
  finalPopupType: oneOf('NORMAL', 'MAX_CAP', 'MIN_CAP'),
};
export type TapsGameFinishModel = Of<typeof TapsGameFinishModel>;

/** `TRANSITION`: the first round is over, and the second one is on offer. */
export const TapsGameStartFlowData = {
  guid: text,
  roundType: oneOf('NONE', 'PLAY_FREEMIUM', 'TRANSITION', 'PLAY_PREMIUM'),
  transitionData: maybe({ roundRewards: TapsGamePlayModel, finish: TapsGameFinishModel }),
};
export type TapsGameStartFlowData = Of<typeof TapsGameStartFlowData>;

export type RoundKind = 'FREEMIUM' | 'PREMIUM';
