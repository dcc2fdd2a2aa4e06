import { SkuId } from '../../../store/rewards/api.ts';
import { type DiggingCell, DiggingCellState } from './server.ts';

type State = Pick<DiggingCell, 'state'>;

export const hasItem = ({ state }: State): boolean => state >= 10 && state <= 30;
/** The last one of its kind brings the reward for all. */
export const hasCompletedItem = (cell: Pick<DiggingCell, 'state' | 'rewards'>): boolean => hasItem(cell) && cell.rewards.length > 0;
export const hasJackpot = ({ jackpots }: Pick<DiggingCell, 'jackpots'>): boolean => jackpots.length > 0;
export const hasJourneySku = ({ rewards }: Pick<DiggingCell, 'rewards'>): boolean => rewards.some(({ skuId }) => skuId === SkuId.JOURNEY);

const is =
  (wanted: keyof typeof DiggingCellState) =>
  ({ state }: State): boolean =>
    state === DiggingCellState[wanted];
export const hasCoinsItem = is('COINS_ITEM');
export const hasBombItem = is('BOMB_ITEM');
export const hasLuckyCharmTrigger = is('LUCKY_CHARM');
export const hasBonusTrigger = is('BONUS_START');
export const hasBonusComplete = is('BONUS_COMPLETE');
