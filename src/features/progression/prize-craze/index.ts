/*
 * Wires the feature into the program: it follows the event's state, opens the arena on request,
 * reloads after a recovered purchase, and adds the bar icon, the widget, the mission and the help
 * page. Only the widget's notices are registered under `game`.
 */
import { feature } from '../../../framework/feature.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { Payments } from '../../../store/api.ts';
import { PrizeCraze } from './api.ts';
import { openArena } from './arena.ts';
import { howToPlay } from './help.ts';
import { claimable, isTerminal } from './model.ts';
import { followPrizeCraze, reloadPrizeCrazeState, shownState } from './state.ts';
import { logo } from './theme.ts';
import { prizeCrazeMission, prizeCrazeWidget, widgetNotices } from './widget.ts';

export default feature({
  always: [
    followPrizeCraze,
    (host) => host.on(PrizeCraze.openArena, () => openArena(host)),
    (host) => host.on(Payments.purchaseRecovered, () => reloadPrizeCrazeState(host, 'RELOAD_OPTIMISTIC')),
    barIcon({
      icon: 'PRIZE_CRAZE',
      picture: logo,
      caption: 'prizeCraze_icon',
      open: openArena,
      source: shownState,
      // Gives `false` without an event or once every prize is claimed. The badge leaves out
      // completed missions whose prize is still locked.
      state: (state) => !isTerminal(state) && { badge: claimable(state).length, until: state.endsAt },
    }),
    prizeCrazeWidget,
    prizeCrazeMission,
    howToPlay,
  ],
  game: [widgetNotices],
});
