import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import type { PlayGameInfo, RollerWinsChallenge, RollerWinsTile } from './server.ts';

/** The player's challenge. Its time may be over while they still look at it. */
export interface RollerWinsInfo extends RollerWinsChallenge {
  readonly isExpired: boolean;
}
/** There is none now. */
export const EMPTY: RollerWinsInfo = {
  id: '',
  endsAt: 0,
  tiles: [],
  tilesCount: 0,
  nextTileProgress: 0,
  maxRewardTileId: -1,
  maxWin: { maxMultiplier: 0, maxWinAmount: 0 },
  isFilled: false,
  isPurchased: false,
  result: undefined,
  isExpired: false,
};
export const isEmpty = ({ id }: RollerWinsInfo): boolean => id === '';

const tileWithMaxReward = ({ tiles, maxRewardTileId }: RollerWinsChallenge): RollerWinsTile | undefined =>
  tiles.find(({ id }) => id === maxRewardTileId);

/** What a throw brings at best: the coins first. */
export const bestRewards = (info: RollerWinsChallenge) => [
  skuOf(SkuId.COINS, info.maxWin.maxWinAmount),
  ...(tileWithMaxReward(info)?.additionalRewards ?? []),
];

/** For the log. */
export const describe = ({ id, tiles, tilesCount, isFilled, isPurchased, isExpired }: RollerWinsInfo): string =>
  `RollerWinsInfo(ID: "${id}", tiles: ${tiles.length}/${tilesCount}, filled: ${isFilled}, purchased: ${isPurchased}, expired: ${isExpired})`;

const colours = ['BLUE', 'GREEN', 'BLUE', 'PURPLE'] as const;
export type TileColour = (typeof colours)[number];
export const tileColour = (id: number): TileColour => colours[id % colours.length] ?? 'BLUE';

/** On which tiles the marker steps before it stops. It starts on the first one at every throw. */
export const stepsBefore = (positions: number, tilesCount: number): number[] =>
  Array.from({ length: Math.max(0, positions - 1) }, (_, i) => i % tilesCount);

/** Where the multiplier stands that the dice have won. */
export const dicePresentation = ({ multiplier, centralMultiplier, rightMultiplier }: PlayGameInfo): 'LEFT' | 'CENTRAL' | 'RIGHT' =>
  multiplier === rightMultiplier ? 'RIGHT' : multiplier === centralMultiplier ? 'CENTRAL' : 'LEFT';
