import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openArena } from './arena.ts';
import { tutorials } from './help.ts';
import { boosterRunsNotice, missionNotices } from './notices.ts';
import { BoosterOverPopup, MissionWonPopup } from './popups.ts';
import { LevelBarSettings } from './settings.ts';

async function opens(host: Host): Promise<void> {
  host.get(LevelBarSettings).isEntranceAnimationShown = true;
  await openArena(host, { showTutorial: false, showBoostersTutorial: false });
}

async function opensOnFreeBooster(host: Host): Promise<void> {
  await resolveTutorialService(host, tutorials.boosters, 'Local', 2).processStep(1);
  await openArena(host, { showTutorial: false, showScrollAnimation: false });
}
/** Notices are told as long as the flow that watches for them lasts. */
const goesOn = (watch: (host: Host) => void) => (host: Host) => (watch(host), host.wait(new Promise(() => {})));
const at = (level: number) => (player: Player) => void (player.level = level);

export default stories(
  { given: at(12), opens, sees: 'hereRocket' },
  {
    levels: {},
    firstVisit: { opens: (host) => openArena(host), sees: 'bubbleTxt' },
    freeBooster: { opens: opensOnFreeBooster, sees: 'bubbleTxt' },
    freeBoosterTaken: { taps: ['buyBtn'], sees: 'creditedTxt' },
    boosterRuns: {
      given: (player) => grant(player, [item(SkuId.LEVEL_COINS_BOOSTER, 1500)]),
      taps: ['boosterInfoBtn'],
      sees: 'tooltipText',
    },
    bundle: { given: at(14), taps: ['bundleBtn'], sees: 'levelTxt' },
    missionWon: {
      opens: (host) => host.show(MissionWonPopup, [item(SkuId.COINS, 60_000), item(SkuId.GEMS, 15)]),
      sees: 'collectBtn',
    },
    boosterOver: { opens: (host) => host.show(BoosterOverPopup), sees: 'levelsBtn' },
    inMachine: { machine: 7, opens: goesOn(missionNotices), sees: 'rewardTxt' },
    boosterInMachine: {
      given: (player) => (at(13)(player), grant(player, [item(SkuId.LEVEL_COINS_BOOSTER, 1500)])),
      machine: 7,
      opens: goesOn(boosterRunsNotice),
      sees: 'tooltipLineTxt',
    },
  },
);
