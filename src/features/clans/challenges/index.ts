import { feature } from '../../../framework/feature.ts';
import { clanPage } from '../clans/api.ts';
import { challengeBanner } from './banner.ts';
import { challengesPage } from './page.ts';

export default feature({
  always: [
    clanPage({ id: 'CHALLENGES', caption: 'clan_challenge_tab', icon: 'Clans/Navigation/CHALLENGES', position: 1.5, open: challengesPage }),
    challengeBanner,
  ],
});
