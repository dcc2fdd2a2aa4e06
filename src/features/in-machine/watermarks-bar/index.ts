import { feature } from '../../../framework/feature.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { rewardsAfterSpin } from '../../../machine/spin-rewards/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { barModel, followBar } from './bar.ts';
import { barPages } from './popup.ts';
import { WatermarksWon } from './server.ts';
import { showBar } from './tile.ts';

const barWidget = (host: Host): void =>
  showFeatureWidget(
    host,
    { type: 'WATERMARKS_BAR', title: 'watermarks_title', logo: 'WatermarksBar/mark', tile: showBar, open() {} },
    mapped(host.get(barModel), (now) => now !== undefined && {}),
  );

function giveMilestones(host: Host): void {
  const give = rewardsAfterSpin(host, 'watermarks_won');
  host.on(WatermarksWon, ({ rewards }) => give(rewards));
}

export default feature({ always: [barPages], game: [barWidget, giveMilestones, followBar] });
