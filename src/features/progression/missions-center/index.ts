import { feature } from '../../../framework/feature.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { MissionsCenter, missionsItems } from './api.ts';
import { openCenter } from './center.ts';
import { panelWhileThereAreAny } from './hall.ts';
import { logo } from './theme.ts';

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
