import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { type BalanceTransaction, wallet } from '../../../runtime/wallet.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import type { LevelUpReward } from './server.ts';

/** One level-up, as all its steps get it. */
export interface LevelUpInfo extends Omit<LevelUpReward, 'coins'> {
  readonly level: number;
  readonly coinsGift: number;
  /** Keep the gift, and the coins among the level bar's rewards, out of the bar until they fly. */
  readonly balanceTransaction: BalanceTransaction;
  readonly levelBarTransaction: BalanceTransaction;
}

/** Whatever is shown or left out, the coins are in the bar when the host ends. */
export function buildLevelUpInfo(host: Host, level: number, { coins, ...reward }: LevelUpReward): LevelUpInfo {
  const keptBack = (amount: number, name: string) => {
    const transaction = host.get(wallet).createTransaction(amount, name);
    host.own(() => transaction.apply());
    return transaction;
  };
  return {
    ...reward,
    level,
    coinsGift: coins,
    clubPoints: hasFlag(host, segments.SECOND_CURRENCY) ? reward.clubPoints : 0,
    levelType: reward.isLevelBarActive ? reward.levelType : '',
    balanceTransaction: keptBack(coins, 'LevelUp'),
    levelBarTransaction: keptBack(getCoinsAmount(reward.levelBarRewards), 'LevelBar'),
  };
}
