import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, mergeRewards, showRewards, type Sku } from '../../../store/rewards/api.ts';
import { rewardsOf, type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { chase, expiredBonuses } from './chase.ts';

async function payAll(host: Host, bonuses: readonly UserBonus[]): Promise<Sku[]> {
  if (bonuses.length === 0) return [];
  const ids = bonuses.map(({ bonusId }) => bonusId);
  const paid = (await host.wait(host.get(userBonuses).batchCollect(ids, 'X_HUNT'))).filter((bonus) => bonus !== undefined);
  if (paid.length === 0) throw new Error(`The prizes ${ids.join(', ')} of the chase could not be collected`);
  return paid.flatMap(rewardsOf);
}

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
    for (;;) {
      await host.next(view.collect.tapped);
      if (await collectRewards(host, view.collect, (me) => payAll(me, bonuses), {})) return 'COLLECTED' as const;
    }
  },
  { assets: 'xhunt_arena' },
);

export async function sayGoodbye(host: Host): Promise<void> {
  await host.attempt(host.get(chase).refresh());
  await host.show(GoodbyePopup, (await host.attempt(expiredBonuses(host))) ?? []);
}
