import { feature } from '../../../framework/feature.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { remoteResources } from '../../../net/assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Profile } from '../../social/profile/api.ts';
import { tellOfAnswers } from './answers.ts';
import { clanPointsPanel } from './bet-panel.ts';
import { Clans } from './contract.ts';
import { clanTutorialPages, questionsPage } from './help.ts';
import { currentClanId, currentClanInfo } from './info.ts';
import { showClanJoinInvite } from './invitation.ts';
import { openJoin } from './join.ts';
import { membersPage } from './members.ts';
import {
  askForClanAhead,
  followInvitations,
  joinByLink,
  openClanArena,
  openClanPage,
  openClanProfile,
  quickJoinClan,
  searchClan,
} from './open.ts';
import { clanPage, type ClanVisit } from './pages.ts';
import { type ClanFlowResult, ownClanOf } from './records.ts';
import { ownClanInfo, refreshUserClanStatuses, userClanStatuses } from './service.ts';
import { tutorialPage } from './tutorial.ts';
import { countMessages, waitingMessages } from './unread.ts';

const log = logger('ClansNavigation', Category.FEATURE);

async function editProfile(host: Host, { lobby }: ClanVisit): Promise<ClanFlowResult> {
  const result = await host.ask(Profile.open, { openingMode: 'FORCE_OPEN' });
  if (result === 'UNKNOWN') await host.show(GenericErrorPopup);
  if (result !== 'CLOSED') {
    log.error('Clan navigation click action EDITPROFILE completed with error.');
    return 'UNKNOWN';
  }
  await lobby.refresh();
  return 'PROFILE_CHANGED';
}

async function browse(host: Host, { activationSource }: ClanVisit): Promise<ClanFlowResult> {
  try {
    return await openJoin(host, 'SEARCH', activationSource);
  } catch (error) {
    if (host.ended) throw error;
    log.error('Clan navigation click action BROWSING completed with error.', error);
    return 'UNKNOWN';
  }
}

/** Or the first visit would wait for its screens. */
const fetchAhead = (host: Host): void =>
  host.get(userClanStatuses).watch(host, (statuses) => {
    const packages = ownClanOf(statuses).clanId ? ['Clans/Logos', 'Clans/LobbyVer2', 'Clans/Navigation'] : ['Clans/JoinVer2'];
    for (const id of packages) host.get(remoteResources).enqueue(id);
  });

const icon = (name: string) => `Clans/Navigation/${name}`;

export default feature({
  always: [
    countMessages,
    clanTutorialPages,
    followInvitations,
    tellOfAnswers,
    fetchAhead,
    answer(Clans, {
      currentClanId,
      currentClanInfo,
      getClanInfo: (host) => host.ask(ownClanInfo),
      openArena: openClanArena,
      search: searchClan,
      quickJoin: quickJoinClan,
      joinByLink,
      openClanProfile: (host, clan) => openClanProfile(host, clan),
      showJoinInvite: showClanJoinInvite,
    }),
    (host) => host.on(Clans.openWall, () => openClanPage(host, 'WALL', 'OpenClanWall')),
    (host) => host.on(Clans.openClan, (entrance) => openClanArena(host, entrance)),
    (host) => host.on(Clans.openPage, ({ page, activationSource }) => openClanPage(host, page, activationSource)),
    aboveBetFeature({ featureName: 'ClanPoints', content: clanPointsPanel }),
    barIcon({
      icon: 'CLANS',
      flag: segments.CLANS,
      picture: 'ui/shield',
      caption: 'clans_icon',
      open: (host) => openClanArena(host, { activationSource: 'BottomBar' }),
      source: waitingMessages,
      state: (badge) => ({ badge }),
    }),

    clanPage({ id: 'MYCLAN', caption: 'clans_page_MYCLAN', icon: icon('MYCLAN'), forGuests: true, open: membersPage }),
    clanPage({
      id: 'BROWSING',
      caption: 'clans_page_BROWSING',
      icon: icon('BROWSING'),
      act: browse,
    }),
    clanPage({ id: 'FAQ', caption: 'clans_page_FAQ', icon: 'ui/icon-help', isMark: true, open: questionsPage }),
    clanPage({ id: 'EDITPROFILE', caption: 'clans_page_EDITPROFILE', icon: 'ui/icon-person', isMark: true, act: editProfile }),
    clanPage({ id: 'TUTORIAL', caption: 'clans_page_TUTORIAL', icon: icon('TUTORIAL'), isMark: true, open: tutorialPage }),
  ],
  // Not every server tells whom a captain has let in.
  lobby: [askForClanAhead, (host) => host.get(userClanStatuses).isKnown && refreshUserClanStatuses(host)],
});
