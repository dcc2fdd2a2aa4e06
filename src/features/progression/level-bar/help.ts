import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../app/feature-info/api.ts';
import { launch } from './look.ts';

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

export async function firstVisitTutorials(host: Host): Promise<void> {
  await tutorial(host, tutorials.levels, 'Local', [
    { text: words(host, 'levelBar_ruleLevels'), highlight: ['levelTable'] },
    { text: words(host, 'levelBar_ruleMissions'), highlight: ['levelTable'] },
  ]);
  await tutorial(host, tutorials.boosters, 'Local', [{ text: words(host, 'levelBar_ruleBooster'), highlight: ['side'] }]);
}
