import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { Machine } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { barModel, followBar } from './bar.ts';
import { barPages } from './popup.ts';
import { WatermarksUpdate } from './server.ts';
import { showBar } from './tile.ts';

const barWidget = (host: Host): void =>
  showFeatureWidget(
    host,
    { type: 'WATERMARKS_BAR', title: 'watermarks_title', logo: 'WatermarksBar/mark', tile: showBar, open() {} },
    mapped(host.get(barModel), (now) => now !== undefined && {}),
  );

/** The reward of a milestone is shown when the reels have stopped. */
function celebrate(host: Host): void {
  let won: readonly Sku[] = [];
  host.on(WatermarksUpdate, ({ rewards }) => void (won = [...won, ...rewards]));
  host.on(Machine.spinEnded, async () => {
    const skuLayout = won;
    won = [];
    if (skuLayout.length === 0) return;
    await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => showWinningPopup(me, { title: words(me, 'watermarks_won'), skuLayout }));
  });
}

export default feature({ always: [barPages], game: [barWidget, celebrate, followBar] });
