import { feature, hasFlag } from '../../../framework/feature.ts';
import { noticeTurn } from '../../../framework/widgets/notices.ts';
import { TopPanel } from '../../../lobby/top-bar/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Club } from '../../social/club/api.ts';
import { LevelUp } from '../level-up/api.ts';
import { LevelBar } from './api.ts';
import { openArena } from './arena.ts';
import { boosterReward } from './booster.ts';
import { howToPlay } from './help.ts';
import {
  boosterEndNotice,
  boosterOverNotice,
  boosterOverPopup,
  boosterRunsNotice,
  missionNotices,
  missionsWon,
  nextLevelNotice,
} from './notices.ts';
import { followLevels, levelBarBoosters } from './state.ts';

const log = logger('LevelBarRootController', Category.FEATURE);

/** After all that a new level brings, and when nothing else has the player's eyes, the club tells what its members get for it. */
const clubBenefits = (host: Host): unknown =>
  host.on(LevelUp.started, async () => {
    await host.ask(LevelUp.waitForLevelUp);
    if (!hasFlag(host, 'ClubV2') || !isServed(host, Club.showBenefit)) return;
    await host.run(async (me) => {
      await noticeTurn(me, { type: 'ClubBenefit', isUrgent: false });
      await me.ask(Club.showBenefit, { benefit: 'level_up', showingBehavior: 'invisible' });
    });
  });

export default feature({
  always: [
    answer(LevelBar, { boosters: levelBarBoosters }),
    boosterReward,
    howToPlay,
    followLevels,
    missionsWon,
    clubBenefits,
    (host) => host.on(LevelBar.open, () => openArena(host)),
    (host) => host.on(TopPanel.levelTapped, () => openArena(host)),
    () => log.info('Feature [LevelBar] is started successfully!'),
  ],
  lobby: [boosterOverPopup],
  game: [missionNotices, nextLevelNotice, boosterRunsNotice, boosterEndNotice, boosterOverNotice],
});
