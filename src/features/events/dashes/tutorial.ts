import { Game } from '../../../engine/game/game.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { superDash } from './super/super-dash.ts';

export const tutorialType = 'dashes-arena';
/** The arena springs open before anybody explains it. */
const OPENING_MS = 500;
const missionCard = 'containerDashesWide';

const Seen = saved({ SuperChallenges_HasSeenArenaTutorial: flag });

export const markTutorialSeen = (host: Host): void => void (host.get(Seen).SuperChallenges_HasSeenArenaTutorial = true);

const stepsOf = (host: Host) => [
  { text: words(host, 'dashes_tutorialMission'), highlight: [missionCard] },
  { text: words(host, 'dashes_tutorialRewards'), highlight: ['REWARDS'] },
];
/** Nobody has told the player yet what the arena is for. */
export const wantsIntroduction = (host: Host): Promise<boolean> => checkTutorial(host, tutorialType, 'Local', stepsOf(host).length);

/** On the first visit the arena is explained, and the super dash when it has opened. */
export async function introduce(host: Host): Promise<void> {
  await host.delay(OPENING_MS);
  for (let tries = 0; tries < 50 && !host.get(Game).screen.find(missionCard); tries++) await host.delay(100); // the server tells the missions
  await tutorial(host, tutorialType, 'Local', stepsOf(host));
  const now = host.get(superDash);
  if (host.get(Seen).SuperChallenges_HasSeenArenaTutorial || !now.isKnown || now.value?.status !== 'ACTIVE') return;
  const step = { text: words(host, 'dashes_tutorialSuper'), highlight: ['superDashCard'] };
  if (await tutorial(host, `${tutorialType}-super`, 'AlwaysAvailable', [step])) markTutorialSeen(host);
}
