import { feature } from '../../../framework/feature.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { GiftUserBonuses } from '../../../store/user-bonuses/api.ts';
import { recoverHitGames } from './recovery.ts';

export default feature({
  always: [
    rewardKind(SkuId.HIT_GAME, { process: (session) => session.get(recoverHitGames)() }),
    (host) => {
      const recover = host.get(recoverHitGames);
      host.on(GiftUserBonuses.collectedWithResult, ({ bonusType, bonusSkuId }) => {
        if (bonusType === 'SCAPES_HIT_GAME_REWARD' || bonusSkuId === SkuId.HIT_GAME) recover();
      });
      recover();
    },
  ],
});
