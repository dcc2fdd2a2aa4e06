import { getData, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { boosterAmount } from '../kit/api.ts';
import type { Ship, TumblefoldGame } from './server.ts';

export const boosterTokensAmount = (game: Pick<TumblefoldGame, 'optionalTokens'>): number => boosterAmount(game, 'AIR_STRIKE');

/** What raises the board's reward, such as 1.25; 1 for nothing. */
export const multiplierIn = (rewards: readonly Sku[]): number =>
  rewards.reduce(
    (product, sku) => product * (sku.skuId === SkuId.TUMBLEFOLD_BOARD_REWARD_MULTIPLIER ? getData(sku, 'multiplier')!.multiplier : 1),
    1,
  );
/** Halves count up. */
export const raisedBy = (amount: number, multiplier: number): number => Math.floor(amount * multiplier + 0.5);

/** Those that are still to be found come first; equal ones keep the server's order. */
export const horizontalFleet = (ships: readonly Ship[]): Ship[] => ships.toSorted((a, b) => Number(a.isCaptured) - Number(b.isCaptured));
