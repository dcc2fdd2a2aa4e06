/** Shows the clan's tab to who opens it for the first time as a member. */

import { hasFlag } from '../../../framework/feature.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial, type TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { reaches } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { isMemberCardShown } from './card.ts';
import { clanDashMissionsInfo } from './missions.ts';

const log = logger('ClansTabOnboarding', Category.FEATURE);

const CLANS_TAB_TUTORIAL = 'CLANS_TAB';

async function onboardingStatus(host: Host): Promise<'AVAILABLE' | 'UNAVAILABLE'> {
  if (!hasFlag(host, 'clansTabOnboarding')) return 'UNAVAILABLE';
  const isDue = await host.attempt(checkTutorial(host, CLANS_TAB_TUTORIAL, 'Local'));
  if (isDue === undefined) log.warn('Clans tab onboarding is unavailable');
  return isDue ? 'AVAILABLE' : 'UNAVAILABLE';
}

export async function introduceClanTab(host: Host): Promise<void> {
  if ((await onboardingStatus(host)) === 'UNAVAILABLE') return;
  await reaches(host, host.get(isMemberCardShown), (isShown) => isShown);
  await fetchAssets(host, 'clans_tab_onboarding');
  const { isEligibleForMissions } = await clanDashMissionsInfo(host);
  const step = (text: string, highlight: string): TutorialStep => ({ text: words(host, text), highlight: [highlight] });
  await tutorial(host, CLANS_TAB_TUTORIAL, 'Local', [
    step('clan_panel_hello', 'spotlight'),
    ...(isEligibleForMissions ? [step('clan_panel_missions', 'spotlight')] : []),
  ]);
}
