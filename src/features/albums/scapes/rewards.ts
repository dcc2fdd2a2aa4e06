/** What a piece, a room and the whole house bring. */

import { popup } from '../../../framework/popups/popup.ts';
import { holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { SkuId } from '../../../store/rewards/api.ts';
import { rewardsOf, type UserBonus } from '../../../store/user-bonuses/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { coinsCaption } from './rules.ts';
import { pendingRewards } from './state.ts';

const roomCompletionDelayMs = 4500;
const milestoneCompletionDelayMs = 2000;

/** The lights go on, and for a moment the player only looks. */
const RoomCompleted = popup(
  'Scapes/PopupsMilestoneReward/sceneRoomCompleted@.object',
  { prize: holder('completedPrize'), coins: label('completedCoinsTxt') },
  async (view, bonus: UserBonus, host) => {
    const coins = rewardsOf(bonus).find(({ skuId }) => skuId === SkuId.COINS);
    view.coins.text = (coins && coinsCaption(coins)) ?? '';
    view.prize.visible = view.coins.text !== '';
    await host.delay(roomCompletionDelayMs);
    return 'DONE' as const;
  },
  { showing: 'empty' },
);

const collect = (host: Host, bonus: UserBonus, title: string) =>
  showWinningPopup(host, {
    title: words(host, title),
    skuLayout: rewardsOf(bonus),
    userBonusCollect: { bonusId: bonus.bonusId, source: 'SCAPES' },
  });

/** Pays what has been earned by now, also on an earlier visit. */
export async function celebrateRewards(host: Host, isFresh: boolean): Promise<void> {
  for (const bonus of await pendingRewards(host, 'Milestone')) {
    if (isFresh) await host.delay(milestoneCompletionDelayMs);
    await host.attempt(collect(host, bonus, 'scapes_milestone')); // what could not be had now waits for the next visit
  }
  for (const bonus of await pendingRewards(host, 'Room')) {
    await host.show(RoomCompleted, bonus);
    await host.attempt(collect(host, bonus, 'scapes_roomPrize'));
  }
}

export async function collectQuest(host: Host): Promise<boolean> {
  const [bonus] = await pendingRewards(host, 'Quest');
  return bonus !== undefined && collect(host, bonus, 'scapes_grandPrize');
}
