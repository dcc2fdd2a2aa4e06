import { feature, hasFlag } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { renewedAfterSpins } from '../../../runtime/live.ts';
import { latest } from '../../../runtime/turns.ts';
import {
  ClanArrivalOutlet,
  ClanLeaderboardOutlet,
  clanPage,
  ClanRankOutlet,
  type ClanVisit,
  getCurrentClanId,
  isCurrentUserInClan,
} from '../clans/api.ts';
import { ClanDash } from './api.ts';
import {
  followBar,
  followMessages,
  handOutMissionRewards,
  handOutOutside,
  handOutPending,
  handOutRankRewards,
  tellOfCompletedMissions,
} from './flows.ts';
import { remindOfMissions, tellOfBonusMission } from './hints.ts';
import { remindOfEnd } from './last-day.ts';
import { missionsBadge } from './missions-badge.ts';
import { isAllRegularMissionsCompleted, isHasActiveBonusMission } from './model.ts';
import { routePageParams } from './page-params.ts';
import { clanDashPage } from './page.ts';
import { rankOnCrest } from './ranks.ts';
import { ClanDashMoved } from './server.ts';
import { forgetClan, loadLeaderboard, missionsState, rankState, updateMainStates } from './state.ts';
import { leaderboardTip } from './tooltips.ts';

/** Only members have anything to ask for. Gives what spins may have moved. */
async function refresh(host: Host): Promise<unknown> {
  if (!(await isCurrentUserInClan(host))) return undefined;
  const { missionsState: missions, barState: bar } = await updateMainStates(host);
  return { missions, bar, rank: hasFlag(host, 'ClanRank') && (await rankState.update(host)) };
}

/** The missions of the clan count the spins of its members. */
const afterSpins = renewedAfterSpins(refresh, ClanDashMoved);

/** Several members may finish something at once. */
const settleMs = 300;
function followClan(host: Host): void {
  const refreshSoon = latest(host, async (me) => {
    await me.delay(settleMs);
    host.start(refresh);
  });
  host.on(ClanDash.inClanChanged, (isIn) => {
    forgetClan(host);
    return isIn ? refresh(host) : handOutOutside(host);
  });
  host.on(ClanDashMoved, refreshSoon);
  host.get(afterSpins).watch(host, () => {});
}

/** Opens the one page on another of its tabs. */
const onTab = (id: 'Missions' | 'Rank') =>
  clanPage({
    id,
    caption: 'clan_dash_title',
    icon: 'Clans/Navigation/REGATTA',
    async act(host, visit: ClanVisit) {
      host.publish(ClanDash.openTab, id);
      visit.openPage('Rewards');
    },
  });

export default feature({
  always: [
    routePageParams,
    missionsBadge,
    handOutMissionRewards,
    tellOfCompletedMissions,
    tellOfBonusMission,
    followMessages,
    followBar,
    followClan,
    answer(ClanDash, {
      async leaderboard(host, wanted) {
        const state = await loadLeaderboard(host, wanted);
        return state && { eligibilityPointsFrom: state.eligibilityPointsFrom, leaderbord: state.places };
      },
      async missionsInfo(host, { clanId }) {
        const isOwn = (await getCurrentClanId(host)) === clanId;
        const state = (isOwn && (await missionsState.update(host))) || missionsState.empty;
        return {
          missionsCount: state.missions.length,
          isEligibleForMissions: state.missions.length > 0,
          isAllMissionsCompleted: isAllRegularMissionsCompleted(state) && !isHasActiveBonusMission(state),
        };
      },
    }),
    clanPage({ id: 'Rewards', caption: 'clan_dash_title', icon: 'Clans/Navigation/REGATTA', position: 0.5, open: clanDashPage }),
    onTab('Missions'),
    onTab('Rank'),
    fill(ClanRankOutlet, rankOnCrest),
    fill(ClanLeaderboardOutlet, leaderboardTip),
    fill(ClanArrivalOutlet, (host, _, visit) => {
      host.on(ClanDashMoved, () => void visit.lobby.refresh());
      handOutRankRewards(host);
      return handOutPending(host);
    }),
  ],
  lobby: [
    async (host) => {
      await handOutOutside(host);
      await refresh(host);
      await remindOfEnd(host);
    },
  ],
  game: [remindOfMissions],
});
