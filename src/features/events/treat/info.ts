/*
 * Provides the rule pages of the treats and the skin they are shown in. Both are registered under
 * the tag that the arena passes when its info button is tapped, so all must keep the same one.
 */
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { words } from '../../../runtime/words.ts';
import { featureInfoSkin, infoPages } from '../../shared/feature-info/api.ts';
import { X_TREAT_INFO_TAG } from './api.ts';
import { patisserie } from './theme.ts';

/** How the treats are played. The daily dashes show the same pages. */
export const treatPages = infoPages(X_TREAT_INFO_TAG, (host) => [
  rulesPage(
    { icon: 'ui/calendar', text: words(host, 'treat_rule1') },
    { icon: 'ui/gift', text: words(host, 'treat_rule2') },
    { icon: 'ui/clock', text: words(host, 'treat_rule3') },
  ),
]);
export const treatSkin = featureInfoSkin({ skinId: X_TREAT_INFO_TAG, theme: patisserie });
