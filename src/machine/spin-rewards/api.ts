import { interrupt } from '../../framework/screen/interrupt.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { showLaterUnlessTaken, type Sku } from '../../store/rewards/api.ts';
import { showWinningPopup } from '../../store/winning/api.ts';

/**
 * What spins have found for a feature, shown together when the machine rests, or wherever the player is who has left it before:
 * `const give = rewardsAfterSpin(host, 'watermarks_won')`, then `give(rewards)` whenever the server tells of some.
 */
export function rewardsAfterSpin(host: Host, title: string): (rewards: readonly Sku[]) => void {
  let found: readonly { readonly rewards: readonly Sku[]; readonly taken: () => void }[] = [];
  const show = (me: Host) => {
    const won = found;
    found = [];
    const take = () => {
      for (const { taken } of won) taken();
    };
    const skuLayout = won.flatMap(({ rewards }) => rewards);
    return showWinningPopup(me, { title: words(me, title), skuLayout, collectBtn: { clicked: take } });
  };
  return (rewards) => {
    if (rewards.length === 0) return;
    found = [...found, { rewards, taken: showLaterUnlessTaken(host, rewards) }];
    if (found.length === 1) host.start((me) => interrupt(me, { rank: 'news', in: ['GAME'] }, show));
  };
}
