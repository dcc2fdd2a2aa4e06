import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { revealWidget } from '../../../framework/widgets/reveal.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { openArena } from './arena.ts';
import { tutorialType } from './help.ts';
import { eventOf, nightSkin } from './stand-in.ts';

/** So many missions are completed and so many of them claimed; the next is half done. */
const played =
  (completed: number, claimed: number, isLocked = true, assetId = '') =>
  (player: Player) => {
    const { missions } = Object.assign(eventOf(player), { isLocked, assetId });
    missions.slice(0, completed + 1).forEach((mission, place) => {
      mission.progress = place < completed ? mission.target : Math.floor(mission.target / 2);
      mission.isClaimed = place < claimed;
    });
  };

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await openArena(host);
}

export default stories(
  { given: played(0, 0), opens, sees: 'missionTxt' },
  {
    firstVisit: { opens: openArena },
    locked: played(2, 1),
    lockedClaim: { given: played(5, 3), taps: ['//missions//collectBtn'], sees: 'tooltipText' },
    nightSeason: played(3, 1, false, nightSkin),
    claimAll: { given: played(5, 0, false), taps: ['claimAllBtn'], sees: 'okBtn' },
    allClaimed: { given: played(8, 8, false), sees: 'phase' },
    widget: {
      given: played(2, 1),
      machine: 585,
      opens: (host) => revealWidget(host, 'PRIZE_CRAZE'),
      sees: 'widgetBtn',
      isInRoom: true,
    },
  },
);
