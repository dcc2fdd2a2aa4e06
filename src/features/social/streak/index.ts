/*
 * Wires the streaks into the rest of the app. While the feature runs, it answers requests to open
 * the arena, fills its outlet in the inbox, follows notifications and supplies two pages of rules.
 * The introduction of the gift section is tied to the lobby instead.
 */
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { answer } from '../../../runtime/bus.ts';
import { words } from '../../../runtime/words.ts';
import { infoPages } from '../../shared/feature-info/api.ts';
import { SocialStreakOutlet } from '../inbox/api.ts';
import { SocialStreak } from './api.ts';
import { openArena } from './arena.ts';
import { inboxRow } from './inbox-row.ts';
import { followNotifications } from './notifications.ts';
import { introduceGiftSection } from './tutorial.ts';

/**
 * `openArena` is handed to `followNotifications` as an argument, so that module needs no import of
 * the arena. The rule texts are looked up through the host when the pages are asked for.
 */
export default feature({
  always: [
    answer(SocialStreak, { openArena }),
    fill(SocialStreakOutlet, inboxRow),
    (host) => followNotifications(host, openArena),
    infoPages('social_streak_info_pages', (host) => [
      rulesPage(
        { icon: 'SocialStreak/gift', text: words(host, 'streak_rule_send') },
        { icon: 'SocialStreak/fire', text: words(host, 'streak_rule_days') },
        { icon: 'ui/chest', text: words(host, 'streak_rule_level') },
      ),
      rulesPage(
        { icon: 'SocialStreak/shield', text: words(host, 'streak_rule_shield') },
        { icon: 'SocialStreak/bell', text: words(host, 'streak_rule_poke') },
      ),
    ]),
  ],
  lobby: [introduceGiftSection],
});
