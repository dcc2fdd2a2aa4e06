import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { cabin } from './theme.ts';

const pagesTag = 'player_profile_info_pages';
export const tutorialType = 'player-profile';

export const howToPlay = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'PlayersProfile/home', text: words(host, 'profile_rule_home') },
    { icon: 'PlayersProfile/stash', text: words(host, 'profile_rule_stash') },
    { icon: 'PlayersProfile/friends', text: words(host, 'profile_rule_friends') },
  ),
]);

export const showHowToPlay = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'profile_title'), theme: cabin, staticAssetsTag: pagesTag });

export const firstVisitTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    { text: words(host, 'profile_tutorial_edit'), highlight: ['editProfileBtn'] },
    { text: words(host, 'profile_tutorial_menu'), highlight: ['menuHolder'] },
  ]);
