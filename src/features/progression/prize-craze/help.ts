/*
 * Explains the feature in two ways that share some texts: an info page with three rules, opened on
 * request, and a tutorial of two steps that highlights parts of the arena. The tag ties the
 * registered page to the call that opens it.
 */
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { fiesta, logo, missionIcon } from './theme.ts';

const pagesTag = 'prize_craze_info_pages';
/**
 * Also the key by which the tests skip the tutorial, so both must use the same string.
 */
export const tutorialType = 'prize-craze-arena';

export const howToPlay = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: missionIcon('spins'), text: words(host, 'prizeCraze_rulePlay') },
    { icon: logo, text: words(host, 'prizeCraze_ruleUnlock') },
    { icon: missionIcon('coinsWon'), text: words(host, 'prizeCraze_ruleClaim') },
  ),
]);

export const showHowToPlay = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'prizeCraze_title'), theme: fiesta, staticAssetsTag: pagesTag });

export const firstVisitTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    { text: words(host, 'prizeCraze_rulePlay'), highlight: ['mainSection'] },
    { text: words(host, 'prizeCraze_ruleClaim'), highlight: ['side'] },
  ]);
