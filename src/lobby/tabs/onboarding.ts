import { hasFlag } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { checkTutorial } from '../../framework/tutorial/progress.ts';
import { tutorial, type TutorialStep } from '../../framework/tutorial/tutorial.ts';
import { isServed } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { reaches } from '../../runtime/observable.ts';
import { words } from '../../runtime/words.ts';
import { HallOfFameTabs } from './api.ts';
import type { TabRow } from './row.ts';

const log = logger('TabsOnboarding', Category.FEATURE);

const TABS_TUTORIAL_TYPE = 'TABS';
const MONETIZATION_TUTORIAL_TYPE = 'TABS_MONETIZATION';

const showOnboarding = (host: Host, type: string, step: TutorialStep) =>
  interrupt(host, { rank: 'news', in: ['LOBBY', 'GAME'] }, (me) => tutorial(me, type, 'Local', [step]));

/** The panel introduces itself, then the tab with offers, and then lets the hall of fame introduce its own. */
export async function initiateOnboardingTutorial(host: Host, row: TabRow): Promise<void> {
  await reaches(host, row.shown, (tabs) => tabs.length > 0);

  if (hasFlag(host, 'tabsOnboarding') && row.shown.value.some(({ view }) => !view.container.hidden)) {
    if (await checkTutorial(host, TABS_TUTORIAL_TYPE, 'Local'))
      await showOnboarding(host, TABS_TUTORIAL_TYPE, { text: words(host, 'tabs_onboarding'), highlight: [row.node], finger: row.node });
    else log.info(`Tabs General Onboarding is not prepared. Is controller alive: ${!host.ended}. Onboarding readiness: false`);
  }

  const selling = row.shown.value.find(({ sections, availableSections }) => sections.PROMO && availableSections.includes('PROMO'))?.view
    .container;
  if (selling && hasFlag(host, 'tabsMonetizationOnboarding') && (await checkTutorial(host, MONETIZATION_TUTORIAL_TYPE, 'Local')))
    await showOnboarding(host, MONETIZATION_TUTORIAL_TYPE, { text: words(host, 'tabs_offers'), highlight: [selling], finger: selling });

  if (!hasFlag(host, 'HallOfFameTutorial')) return;
  await reaches(host, row.shown, () => row.get('HALL_OF_FAME') !== undefined); // it may start after the others
  const { icon, mark } = row.get('HALL_OF_FAME')!.view;
  if (isServed(host, HallOfFameTabs.showTabsTutorial))
    await host.ask(HallOfFameTabs.showTabsTutorial, { tabWidget: icon, nodesToReparent: mark.visible ? [mark] : [] });
}
