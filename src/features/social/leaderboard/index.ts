import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { menuItem } from '../../../lobby/api.ts';
import { bottomPlaceholder, PlaceholderOutlet, showBarIcon } from '../../../lobby/bottom-bar/api.ts';
import { remoteResources } from '../../../net/assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { tooLong } from '../../../runtime/too-long.ts';
import { shared } from '../../../runtime/turns.ts';
import { Leaderboard } from './api.ts';
import { leaderboardPanel } from './panel.ts';

const log = logger('LeaderboardController', Category.FEATURE);

const SCOREBOARD = 'Scoreboard';
const maxLoadMs = 15_000;

/** The panel is made when the player first asks for it during a visit to the lobby. */
function scoreboard(host: Host, into: SceneNode): void {
  log.debug('Init scoreboard panel');
  host.get(remoteResources).enqueue(SCOREBOARD); // on a slow line the first tap would come too early
  let haveAssets = false;
  const prepareResources = async (me: Host) => {
    const late = me.next(tooLong(maxLoadMs)).then(() => false);
    if (!(await Promise.race([fetchAssets(me, SCOREBOARD), late]))) return;
    log.trace('Scoreboard resources downloaded. Creating bottom panel');
    await leaderboardPanel(host, into);
    haveAssets = true;
  };
  const togglePanel = shared(host, async (me) => {
    if (!haveAssets) await covered(me, prepareResources);
    if (haveAssets) await me.get(bottomPlaceholder).toggle();
    else await me.show(GenericErrorPopup, troubles.featureUnavailable);
  });
  host.on(Leaderboard.togglePanel, () => togglePanel());
  menuItem(host, { id: 'leaderboard', icon: 'trophy', caption: 'leaders_menu', open: () => togglePanel() });
  showBarIcon(host, { icon: 'LEADERBOARD', picture: 'ui/trophy', caption: 'leaders_menu', open: () => togglePanel() });
}

export default feature({ always: [fill(PlaceholderOutlet, scoreboard)] });
