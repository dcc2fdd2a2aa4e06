import { feature } from '../../../framework/feature.ts';
import { hallItem } from '../../../lobby/api.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { MissionsCenter, missionsItems } from './api.ts';
import { hallPanel, openCenter } from './center.ts';
import { logo } from './theme.ts';

/** It takes no room while there is nothing to do. */
const panelWhileThereAreAny = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(missionsItems), (items) => items.length > 0),
    (me, areThere) => areThere && hallItem({ id: 'missionsCenter', kind: 'MissionsCenter', appendAtEnd: true, show: hallPanel })(me),
  );

export default feature({
  always: [
    (host) => host.on(MissionsCenter.open, () => openCenter(host)),
    panelWhileThereAreAny,
    barIcon({
      icon: 'MISSIONS_CENTER',
      picture: logo,
      caption: 'missions_icon',
      open: openCenter,
      source: missionsItems,
      state: (items) => items.length > 0 && { badge: items.filter(({ isReady }) => isReady).length },
    }),
  ],
});
