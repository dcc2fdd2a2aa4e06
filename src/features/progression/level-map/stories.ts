import { revealWidget } from '../../../framework/widgets/reveal.ts';
import type { Host } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openMap } from './map.ts';
import { reachedMilestones } from './model.ts';
import { openMilestone } from './new-feature.ts';
import { LevelMapSettings } from './settings.ts';
import { levelMapOf } from './stand-in.ts';
import { levelMap } from './state.ts';

/** Somebody who has walked the road from its beginning, and collected all but the last milestones. */
const walked =
  (level: number, left = 0) =>
  (player: Player): void => {
    player.level = level;
    const own = levelMapOf(player);
    own.enteredAt = 1;
    own.collected = Array.from({ length: Math.max(0, level - left) }, (_, i) => i + 1);
  };

function opens(host: Host): Promise<void> {
  const settings = host.get(LevelMapSettings);
  settings.IsLevelMapOnBoardingTutorialShown = true;
  settings.LevelMapPreviousShownLevel = host.get(wallet).status.level;
  return openMap(host);
}

async function claims(host: Host): Promise<void> {
  const [milestone] = reachedMilestones((await host.ask(levelMap))!);
  await openMilestone(host, milestone!);
}

export default stories(
  { opens, sees: 'milestoneTxt' },
  {
    newcomer: { given: walked(3, 2), opens: (host) => openMap(host), sees: 'glimCity' },
    onTheRoad: walked(16, 3),
    farAhead: walked(58, 4),
    newMachines: { given: walked(3, 1), opens: claims, sees: 'machines' },
    newFeature: { given: walked(20, 1), opens: claims, sees: 'featureTxt' },
    clubPoints: { given: walked(18, 1), opens: claims, sees: 'amountTxt' },
    surprise: { given: walked(30, 1), opens: claims, sees: 'giftContent' },
    end: { given: walked(125, 1), sees: 'collectFinishBtn' },
    widget: { given: walked(8, 1), machine: 7, opens: (host) => revealWidget(host, 'LEVEL_MAP'), sees: 'widgetIcon', isInRoom: true },
  },
);
