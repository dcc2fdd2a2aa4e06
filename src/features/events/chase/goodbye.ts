import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, mergeRewards, showRewards } from '../../../store/rewards/api.ts';
import { rewardsOf, type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { chase, expiredBonuses } from './chase.ts';

/** A chase is over: what it has brought is still the player's. Whoever puts it off finds it in the inbox. */
export const GoodbyePopup = popup(
  'XHunt/Arena/sceneGoodbye@.object',
  {
    text: label('goodbyeTxt'),
    rewards: holder('goodbyeRewards'),
    collect: counted(button('collectBtn')),
    close: closes('closeBtn', 'LATER'),
  },
  async (view, bonuses: readonly UserBonus[], host) => {
    view.text.text = words(host, bonuses.length > 0 ? 'xhunt_goodbyePrizes' : 'xhunt_goodbye');
    host.start(() => showRewards(host, view.rewards, mergeRewards(bonuses.flatMap(rewardsOf))));
    await host.next(view.collect.tapped);
    const ids = bonuses.map(({ bonusId }) => bonusId);
    if (ids.length > 0)
      await collectRewards(host, view.collect, async () => {
        const paid = await host.get(userBonuses).batchCollect(ids, 'X_HUNT');
        return paid.flatMap((bonus) => (bonus ? rewardsOf(bonus) : []));
      });
    return 'COLLECTED' as const;
  },
  { assets: 'xhunt_arena' },
);

export async function sayGoodbye(host: Host): Promise<void> {
  await host.attempt(host.get(chase).refresh());
  await host.show(GoodbyePopup, (await host.attempt(expiredBonuses(host))) ?? []);
}
