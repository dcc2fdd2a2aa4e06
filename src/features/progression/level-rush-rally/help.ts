import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial, type TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, featureInfoSkin, infoPages } from '../../shared/feature-info/api.ts';
import { logo, skinId, tarmac } from './theme.ts';

const pagesTag = 'level_rush_rally_info_pages';
export const tutorials = {
  intro: 'level-rush-rally-intro',
  cards: 'level-rush-rally-cards',
  celebration: 'level-rush-rally-celebration',
  decision: 'level-rush-rally-decision',
} as const;

export const howToPlay = [
  featureInfoSkin({ skinId, theme: tarmac }),
  infoPages(pagesTag, (host) => [
    rulesPage(
      { icon: logo, text: words(host, 'rally_ruleLevels') },
      { icon: 'ui/clock', text: words(host, 'rally_ruleTime') },
      { icon: 'LevelRushRally/board-2', text: words(host, 'rally_ruleBoards') },
    ),
    rulesPage(
      { icon: 'LevelRushRally/wheel', text: words(host, 'rally_ruleKeep') },
      { icon: 'LevelRushRally/board-3', text: words(host, 'rally_ruleQuit') },
    ),
  ]),
];
export const showHowToPlay = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId, title: words(host, 'rally_title'), staticAssetsTag: pagesTag });

const step = (host: Host, key: string, ...highlight: string[]): TutorialStep => ({ text: words(host, `rally_${key}`), highlight });

/** The first visit: what it is about, and then the podiums. */
export async function arenaTutorials(host: Host): Promise<void> {
  await tutorial(host, tutorials.intro, 'Remote', [step(host, 'tutorialIntro', 'way')]);
  await tutorial(host, tutorials.cards, 'Remote', [step(host, 'tutorialCards', 'podiums')]);
}
export const celebrationTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorials.celebration, 'Remote', [{ ...step(host, 'tutorialReached'), finger: 'nextBtn', until: { button: 'nextBtn' } }]);
export const decisionTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorials.decision, 'Remote', [step(host, 'tutorialDecision', 'decisionButtons')]);
