import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { boosterOption } from './booster.ts';
import { shownLevelBar } from './state.ts';
import { launch } from './theme.ts';

const pagesTag = 'level_bar_info_page';
export const tutorials = { levels: 'level-bar-arena', boosters: 'level-bar-boosters' } as const;

export const howToPlay = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'ui/star', text: words(host, 'levelBar_ruleLevels') },
    { icon: 'LevelBar/target', text: words(host, 'levelBar_ruleMissions') },
    { icon: 'LevelBar/coins', text: words(host, 'levelBar_ruleBooster') },
  ),
]);
export const showHowToPlay = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'levelBar_title'), theme: launch, staticAssetsTag: pagesTag });

/** The upper bar has a `buyBtn`, too. */
const buyBooster = 'arenaBoosterPanelContainer/buyBtn';

const isBoosterFree = async (host: Host): Promise<boolean> =>
  !host.get(shownLevelBar).value.boosters.coins && (await boosterOption(host, false))?.currencyId === 'FREE';

export const levelsTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorials.levels, 'Local', [
    { text: words(host, 'levelBar_ruleLevels'), highlight: ['levelTable'] },
    { text: words(host, 'levelBar_ruleMissions'), highlight: ['levelTable'] },
  ]);

export const boostersTutorial = (host: Host, isFreeTutorialPurchase: Observable<boolean>): Promise<boolean> =>
  tutorial(host, tutorials.boosters, 'Local', [
    { text: words(host, 'levelBar_ruleBooster'), highlight: ['side'] },
    {
      text: words(host, 'levelBar_freeBooster'),
      bubbleAt: 'Middle', // clear of title and rocket
      bubbleOffset: { x: 0, y: -40 },
      finger: buyBooster,
      until: { button: buyBooster },
      validate: async (me) => ((await isBoosterFree(me)) ? 'show' : 'skip'),
      beforeActivate: () => void (isFreeTutorialPurchase.value = true),
      deInitialize: () => void (isFreeTutorialPurchase.value = false),
    },
  ]);
