import { interrupt } from '../../framework/screen/interrupt.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import type { Sku } from '../../store/rewards/api.ts';
import { showWinningPopup } from '../../store/winning/api.ts';
import { Machines } from '../api.ts';

/**
 * What a feature finds during a spin, shown together when the reels have stopped:
 * `const give = rewardsAfterSpin(host, 'watermarks_won')`, then `give(rewards)` whenever the server tells of some.
 */
export function rewardsAfterSpin(host: Host, title: string): (rewards: readonly Sku[]) => void {
  let found: readonly Sku[] = [];
  host.on(Machines.spinEnded, async () => {
    const skuLayout = found;
    found = [];
    if (skuLayout.length === 0) return;
    await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => showWinningPopup(me, { title: words(me, title), skuLayout }));
  });
  return (rewards) => void (found = [...found, ...rewards]);
}
