import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { TopPanel } from '../../../lobby/top-bar/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import { LevelBar } from '../level-bar/api.ts';
import { LevelMap } from './api.ts';
import { howToPlay } from './help.ts';
import { openMap } from './map.ts';
import { reachedMilestones } from './model.ts';
import { LevelMapSettings } from './settings.ts';
import { followLevelMap, shownLevelMap } from './state.ts';
import { logo } from './theme.ts';
import { levelMapWidget, nextMilestoneNotice } from './widget.ts';

/** With the first milestone that a player reaches, the map shows itself once. */
async function showToNewcomers(host: Host): Promise<void> {
  const notes = host.get(LevelMapSettings);
  if (notes.IsLevelMapOnBoardingTutorialShown) return;
  await reaches(host, host.get(shownLevelMap), (state) => state !== undefined && reachedMilestones(state).length > 0);
  // Meanwhile they may have found it themselves.
  await interrupt(host, { rank: 'news', isIntroduction: true }, async (me) => notes.IsLevelMapOnBoardingTutorialShown || openMap(me));
}

export default feature({
  always: [
    followLevelMap,
    levelMapWidget,
    howToPlay,
    (host) => host.on(LevelMap.open, () => openMap(host)),
    // Until the level bar has a screen of its own for it.
    (host) => host.on(TopPanel.levelTapped, () => isServed(host, LevelBar.boosters) || openMap(host)),
    barIcon({
      icon: 'LEVEL_MAP',
      picture: logo,
      caption: 'levelMap_icon',
      open: (host) => openMap(host),
      source: shownLevelMap,
      state: (map) => map && { badge: reachedMilestones(map).length },
    }),
  ],
  lobby: [showToNewcomers],
  game: [nextMilestoneNotice],
});
