import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { SidePanel } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { count } from '../../../stand-in/goals.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { Mes } from './api.ts';
import { MissionsSeen, tutorialType } from './arena.ts';
import { eventOf, nightSkin } from './stand-in.ts';

/** So many prizes are open and so many of them collected. */
const played =
  (reached: number, claimed: number, assetId = '') =>
  (player: Player): void => {
    const event = Object.assign(eventOf(player), { balance: 7, isShown: true, assetId });
    // The counts run from the first milestone on: with 3 reached and 1 claimed, the first is
    // collected, two wait and two are still closed.
    event.milestones.forEach((milestone, i) => Object.assign(milestone, { isReached: i < reached, isClaimed: i < claimed }));
    // A third of the way, rounded down: 8 of 25 spins, but 0 of 1 big win, so no mission is
    // finished by it.
    for (const mission of event.missions) mission.progress = Math.floor(mission.target / 3);
  };

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await host.ask(Mes.openArena, { energyType: 'PEARLS', source: 'story' });
}

export default stories(
  { opens, sees: 'missionTxt', closes: ['closeBtn'] },
  {
    begun: played(0, 0),
    prizes: played(3, 1),
    byNight: played(3, 1, nightSkin),
    collected: { given: played(2, 0), taps: ['claimAllBtn'], sees: 'missionTxt' },
    newGoals: {
      given: played(2, 2),
      opens(host) {
        // A remembered value that differs from the present missions makes the arena take them for
        // new ones.
        host.get(MissionsSeen).LastSeenMesMissions = { PEARLS: 'others' };
        return opens(host);
      },
      sees: 'updateTxt',
      warns: /Mission requirements changed/,
    },
    inPanel: { machine: 585, opens: (host) => host.publish(SidePanel.showMission, { missionId: 'PEARLS' }), sees: 'widgetBtn', closes: [] },
    introduced: { machine: 585, happens: (player) => count(player, 'spins', 25), opens() {}, sees: 'bubbleTxt', closes: ['back'] },
  },
);
