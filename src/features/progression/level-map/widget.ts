import type { SceneNode } from '../../../engine/nodes/node.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { build, sceneView, states } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { noticeView, showNotice } from '../../../lobby/notifications/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { mapped } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { LevelUp } from '../level-up/api.ts';
import { milestoneKinds } from './kinds.ts';
import { openMap, showArt } from './map.ts';
import { reachedMilestones } from './model.ts';
import { loadResources } from './new-feature.ts';
import { LevelMapSettings } from './settings.ts';
import { shownLevelMap } from './state.ts';
import { countryside, logo } from './theme.ts';

const log = logger('LevelMapWidgetBuilder', Category.FEATURE);

const WidgetIcon = sceneView('LevelMap/Widget/sceneWidgetIcon.object', { icon: states('widgetIcon') });

/** What the next milestone brings. */
async function nextIcon(host: Host, into: SceneNode): Promise<void> {
  const { icon } = await build(host, WidgetIcon, into);
  host.get(shownLevelMap).watch(host, (state) => state && showArt(icon, milestoneKinds[state.progress.nextRewardType].art));
}

/** Beside the reels: how far it is to the next milestone. */
export async function levelMapWidget(host: Host): Promise<void> {
  if (!(await loadResources(host, 'level_map_widget'))) return log.warn('Loading resources for Level Map widget is failed!');
  const state = mapped(host.get(shownLevelMap), (map) => {
    const waiting = map ? reachedMilestones(map).length : 0;
    const { barProgress = 0, nextMilestoneLevel = 0 } = map?.progress ?? {};
    const progress = Math.min(1, barProgress);
    const counter = words(host, 'levelMap_level', nextMilestoneLevel);
    return map && { progress, counter, dot: waiting, frame: waiting > 0 ? 'shining' : 'plain' };
  });
  showFeatureWidget(
    host,
    { type: 'LEVEL_MAP', title: 'levelMap_title', logo: nextIcon, flyIcon: logo, theme: countryside, open: openMap },
    state,
  );
}

const MilestoneNotice = noticeView('LevelMap/Widget/sceneNotice.object');

/** So long after the reels a new level may take to show itself. */
const levelUpMs = 500;

/** Tells once what each next milestone brings, after the new level and its gifts have had the player's eyes. */
export function nextMilestoneNotice(host: Host): void {
  const settings = host.get(LevelMapSettings);
  host.get(shownLevelMap).watch(host, (state) => {
    if (!state || state.progress.nextMilestoneLevel === settings.LastSeenTargetLevelOnLevelMapTooltip) return;
    const { nextMilestoneLevel: level, nextRewardType } = state.progress;
    settings.LastSeenTargetLevelOnLevelMapTooltip = level;
    const { art } = milestoneKinds[nextRewardType];
    const line = words(host, 'levelMap_next', level, words(host, `levelMap_${art}`));
    host.start(async (me) => {
      await me.delay(levelUpMs);
      if (isServed(me, LevelUp.waitForLevelUp)) await me.ask(LevelUp.waitForLevelUp);
      // Upright, a bubble would lie on the reels, over what has just been won.
      if (me.get(Screen).isUpright) return (await showNotice(me, MilestoneNotice, words(me, 'levelMap_title'), line)) && openMap(me);
      return addToShowingQueue(host, 'LEVEL_MAP', { type: 'LevelMapNextMilestone', content: line, focusWidget: true });
    });
  });
}
