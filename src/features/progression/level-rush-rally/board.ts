import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { flyRewards } from '../../../store/rewards/api.ts';
import { bonusSkuId, rewardsOf, userBonuses } from '../../../store/user-bonuses/api.ts';
import { LevelRushRally } from './api.ts';
import type { LevelRushRallyChallenge } from './server.ts';
import { rally } from './state.ts';

/** Hands the board over that a run has won, and tells whoever plays it. It may have been collected before, such as on another device. */
export async function playDidorovo(host: Host, from: SceneNode, { bonusId }: LevelRushRallyChallenge): Promise<void> {
  if (!bonusId) return void (await host.show(GenericErrorPopup, troubles.refused));
  const session = host.get(Session);
  const collected = async () => {
    const bonus = await session
      .get(userBonuses)
      .collect(bonusId, 'LEVEL_RUSH_RALLY')
      .finally(() => session.start(() => session.get(rally).refresh()));
    session.publish(LevelRushRally.bonusCollected, { ...bonus, bonusSkuId: bonusSkuId(bonus) });
    return bonus;
  };
  const bonus = await busy(host, () => collected());
  if (bonus) await flyRewards(host, from, rewardsOf(bonus));
}
