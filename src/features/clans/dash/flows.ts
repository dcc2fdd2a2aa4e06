/** How the clan dash answers to what happens around it: missions that are done, prizes that wait, news of the clan's rank. */

import { hasFlag } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { skipTutorial, checkTutorial } from '../../../framework/tutorial/progress.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { onlyOnce } from '../../../runtime/server/only-once.ts';
import { Clans, isCurrentUserInClan } from '../clans/api.ts';
import { ClanDash, ClanRank } from './api.ts';
import { isComplete, isLockedBonusMission, isRaceOn, noBar, type RewardPurpose } from './model.ts';
import { type Onboarding, onboardings } from './onboardings.ts';
import { pageParams } from './page-params.ts';
import { showInfoPopup, showWinPopup, type WinPopup } from './popups.ts';
import { type ClanDashMission, type ClanDashMissionType, RankChanged, RankRewarded, ReachedEligibility } from './server.ts';
import { clanGoSettings } from './settings.ts';
import { decorateClanDashBadgesSku } from './sku-helper.ts';
import { barState, log, missionsState, onboarding, rankChange, rankState, rewardsState, updateMainStates } from './state.ts';

/** The server's answer is of no use to them, but they go on only after it. The news may reach somebody who has just left the clan. */
const updateRank = async (host: Host, router: string) =>
  (await isCurrentUserInClan(host)) &&
  host.wait(rankState.update(host.get(Session)), () => log.error(`${router}: host completed at clanRankUpdateStateCommand`));

export function followMessages(host: Host): void {
  host.on(onlyOnce(ReachedEligibility, 'clan dash'), async () => {
    await updateMainStates(host);
    host.publish(ClanDash.eligibilityReached);
    if (host.get(pageParams).has('MissionsTab')) return;
    const open = () => host.publish(Clans.openPage, { page: 'Rewards', activationSource: 'EligibleReachedMessage' });
    if (await host.ask(ClanDash.isPageOpen)) open();
    else await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, open);
  });
  host.on(onlyOnce(RankRewarded, 'clan dash'), async ({ rewardId }) => {
    if (!rewardId || !hasFlag(host, 'ClanRank')) return;
    await updateRank(host, 'clanRankCompletedMessagingRouter');
    host.publish(ClanRank.rewardReceived, rewardId);
  });
  host.on(onlyOnce(RankChanged, 'clan dash'), async (change) => {
    if (change.currentRankId < 0 || change.previousRankId < 0 || !hasFlag(host, 'ClanRank')) return;
    await updateRank(host, 'clanRankChangedMessagingRouter');
    host.get(rankChange).value = change;
    host.publish(ClanRank.stateChanged);
  });
}

/** The page opens at the milestones that the operators have chosen. It shows the premium track as unlocked if that was bought elsewhere. */
export function followBar(host: Host): void {
  const bar = host.get(barState);
  let before = bar.value;
  host.on(bar.changed, async (now) => {
    const last = before;
    before = now;
    if (last === noBar || last.endTs !== now.endTs || (await host.ask(ClanDash.isPageOpen))) return;
    if (now.isPremiumPurchased && !last.isPremiumPurchased) host.publish(ClanDash.premiumUnlocked);
    const { triggerArenaOnMilestonesReached: chosen } = await host.ask(clanGoSettings);
    const opensAt = (milestone: number) => (typeof chosen === 'boolean' ? chosen : chosen.includes(milestone));
    if (!now.milestones.some(({ milestone, points }) => points > last.points && points <= now.points && opensAt(milestone))) return;
    await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, () =>
      host.publish(Clans.openPage, { page: 'Rewards', activationSource: 'MilestoneReached' }),
    );
  });
}

/** Tells of each mission that the player has just finished, however the client has come to know it. */
export function tellOfCompletedMissions(host: Host): void {
  let open: ReadonlySet<string> = new Set();
  host.get(missionsState).watch(host, ({ missions }) => {
    const completed = missions.filter((one) => isComplete(one) && open.has(one.id));
    open = new Set(missions.filter((one) => !isComplete(one) && !isLockedBonusMission(one)).map(({ id }) => id));
    for (const mission of completed) {
      if (hasFlag(host, 'ClanDashBonusMission'))
        host.publish(ClanDash.missionCompleted, { missionId: mission.id, missionType: mission.type, completedMission: mission });
      else if (mission.type === 'REGULAR') host.publish(ClanDash.regularMissionCompleted, mission.id);
    }
  });
}

interface ClanDashWin {
  readonly source: 'MAIN_LOBBY' | 'CLAN_ARENA';
  readonly completedMissionId: string;
  readonly completedMissionType: ClanDashMissionType;
  readonly completedMission?: ClanDashMission | undefined;
}

const popupOf: Readonly<Record<RewardPurpose, WinPopup['popupType']>> = {
  regularMission: 'MISSION',
  bonusMission: 'BONUS_MISSION',
  bar: 'BAR',
  rank: 'RANK',
};

/** Hands out all that waits for one purpose, in one popup. What hangs on the bar is collected there while the race is on. */
async function handOut(host: Host, purpose: RewardPurpose, mission?: ClanDashMission): Promise<void> {
  const rewards = host.get(rewardsState);
  const bar = host.get(barState).value;
  const onBar = new Set(isRaceOn(bar) ? bar.milestones.flatMap((one) => one.rewards.map(({ rewardId }) => rewardId)) : []);
  const waiting = rewards.value.for(purpose).filter(({ rewardId }) => !onBar.has(rewardId));
  if (waiting.length === 0) return;
  const rewardIds = waiting.map(({ rewardId }) => rewardId);
  const told = waiting.flatMap((one) => one.rewards);
  const items = decorateClanDashBadgesSku(told.length > 0 ? told : (mission?.rewards.skus ?? []), mission?.rewards.points);
  if (await showWinPopup(host, { popupType: popupOf[purpose], rewardIds, rewards: items })) {
    rewards.set(rewards.value.without(...rewardIds));
    host.get(Session).start(updateMainStates); // there may have been badges among them
  } else await rewardsState.update(host); // some of them may be gone
}

/** The prizes for what the player has just done, or in the clan for all that waits there. */
async function win(host: Host, { source, completedMissionId, completedMissionType, completedMission }: ClanDashWin): Promise<void> {
  if (source === 'CLAN_ARENA') {
    for (const purpose of ['regularMission', 'bonusMission', 'bar'] as const) await handOut(host, purpose);
    if (!hasFlag(host, 'ClanRank')) await handOut(host, 'rank'); // or else it comes with the news of the rank
    return;
  }
  await updateMainStates(host);
  const mission = completedMission ?? host.get(missionsState).value.missions.find(({ id }) => id === completedMissionId);
  await handOut(host, completedMissionType === 'BONUS' ? 'bonusMission' : 'regularMission', mission);
}
const winFlow = perSession((session) => {
  let isRunning = false;
  /** One that is asked for meanwhile is dropped: what it would hand out waits in the clan. */
  return async (host: Host, args: ClanDashWin): Promise<void> => {
    if (isRunning || session.ended) return;
    isRunning = true;
    try {
      await win(host, args);
    } finally {
      isRunning = false;
    }
  };
});

export function handOutMissionRewards(host: Host): void {
  const begin = (completedMissionId: string, completedMissionType: ClanDashMissionType, completedMission?: ClanDashMission) =>
    interrupt(host, { rank: 'reward' }, (me) =>
      me.get(winFlow)(me, { source: 'MAIN_LOBBY', completedMissionId, completedMissionType, completedMission }),
    );
  if (hasFlag(host, 'ClanDashBonusMission'))
    host.on(ClanDash.missionCompleted, (done) => begin(done.missionId, done.missionType, done.completedMission));
  else host.on(ClanDash.regularMissionCompleted, (id) => begin(id, 'REGULAR'));
}

/** When the player comes into their clan, they first get what they have earned there. */
export async function handOutPending(host: Host): Promise<void> {
  await rewardsState.update(host);
  if (host.get(rewardsState).value.arenaRewards.length > 0)
    await host.get(winFlow)(host, { source: 'CLAN_ARENA', completedMissionId: '', completedMissionType: 'REGULAR' });
  if (!hasFlag(host, 'ClanRank')) return;
  if (host.get(rewardsState).value.isAvailable('rank')) host.publish(ClanRank.showRewards);
  else await presentRankChange(host);
}

/** Shows once that the clan has risen or fallen. */
async function presentRankChange(host: Host): Promise<void> {
  const change = host.get(rankChange).value;
  if (!change || change.currentRankId === change.previousRankId) return;
  host.get(rankChange).value = undefined;
  await showInfoPopup(host, change.currentRankId > change.previousRankId ? 'RANK_UP' : 'RANK_DOWN');
}
/** Who has left their clan, or was thrown out, gets in the lobby what they had earned there. */
export async function handOutOutside(host: Host): Promise<void> {
  if (await isCurrentUserInClan(host)) return;
  await insistOn(host, rewardsState.load(host));
  if (host.get(rewardsState).value.arenaRewards.length === 0) return;
  await interrupt(host, { rank: 'reward' }, async (me) => {
    await me.get(winFlow)(me, { source: 'CLAN_ARENA', completedMissionId: '', completedMissionType: 'REGULAR' });
    await handOut(me, 'rank');
  });
}
export function handOutRankRewards(host: Host): void {
  host.on(ClanRank.showRewards, async () => {
    await handOut(host, 'rank');
    await presentRankChange(host);
  });
}

/** Who has seen one of them needs no other. While it is still to come, nothing happens. */
export async function skipOnboardings(host: Host, onboardingType: Onboarding): Promise<void> {
  if (await host.wait(checkTutorial(host, onboardingType, 'Remote'))) return host.wait(new Promise<never>(() => {}));
  for (const one of onboardingType === onboardings[2] ? [onboardingType] : onboardings)
    if (await host.wait(checkTutorial(host, one, 'Remote'))) await host.wait(skipTutorial(host, one, 'Remote'));
}

/** True from the start of an onboarding until it is over. */
export async function whileOnboarding<T>(host: Host, run: (me: Host) => Promise<T>): Promise<T | undefined> {
  return host.run((me) => {
    const state = me.get(onboarding);
    state.value = { hasActiveOnboarding: true };
    me.own(() => void (state.value = { hasActiveOnboarding: false }));
    return run(me);
  });
}
