import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { countryside, logo } from './theme.ts';

const pagesTag = 'level_map_info_pages';

export const howToPlay = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'ui/star', text: words(host, 'levelMap_ruleLevels') },
    { icon: logo, text: words(host, 'levelMap_ruleMilestones') },
    { icon: 'LevelMap/Widget/openMachines', text: words(host, 'levelMap_ruleOpenings') },
  ),
]);
export const showHowToPlay = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'levelMap_title'), theme: countryside, staticAssetsTag: pagesTag });
