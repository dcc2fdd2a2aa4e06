import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { benefitIcon, harbourClub, logo } from './theme.ts';

const pagesTag = 'club_v2_info_pages';

export const clubInfoPages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: benefitIcon('LEVEL_UP'), text: words(host, 'club_rule_points') },
    { icon: logo, text: words(host, 'club_rule_month') },
    { icon: benefitIcon('TIME_BONUS'), text: words(host, 'club_rule_prize') },
  ),
]);

export const openInfoPages = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'club_title'), theme: harbourClub, staticAssetsTag: pagesTag });
