/** A board that the player gets drops its balls at once, and shows what they have won. Who misses that finds it in the inbox. */

import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { words } from '../../runtime/words.ts';
import { PachinkoRewards } from '../../store/rewards/api.ts';
import { bonusSkuId, GiftUserBonuses, rewardsOf, userBonuses } from '../../store/user-bonuses/api.ts';
import { showWinningPopup } from '../../store/winning/api.ts';

async function showWins(host: Host): Promise<void> {
  const bonuses = host.get(userBonuses);
  await bonuses.refresh();
  const won = bonuses.getBonuses('PACHINKO_REWARD').filter((bonus) => bonusSkuId(bonus) === SkuId.COINS);
  if (won.length === 0) return;
  await showWinningPopup(host, {
    title: words(host, 'pachinko_title'),
    subTitle: words(host, 'pachinko_won'),
    skuLayout: won.flatMap(rewardsOf),
    mergeSkus: true,
    collectBtn: {
      async clicked() {
        const collected = await bonuses.batchCollect(won.map(({ bonusId }) => bonusId));
        if (!collected.some(Boolean)) throw new Error('What the balls have won could not be collected');
      },
    },
  });
}

function follow(host: Host): void {
  const show = () => interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, showWins);
  host.on(PachinkoRewards.received, show);
  host.on(PachinkoRewards.open, show);
  host.on(GiftUserBonuses.collectedWithResult, (bonus) =>
    rewardsOf(bonus).some(({ skuId }) => skuId === SkuId.PACHINKO) ? show() : undefined,
  );
}

export default feature({ always: [follow] });
