/** The page of the clan dash: the clan's prizes, the player's missions, and the clan's rank. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { freeScreen } from '../../../framework/screen/free-screen.ts';
import { placeOf } from '../../../framework/screen/place.ts';
import { keepTipsBelow } from '../../../framework/toolkit/tip-position.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { chooseTab, timerParts } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { countdown, roughTimeWithSeconds, timeText } from '../../../runtime/clock.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { mapped, reaches, stateSwitch } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { type ClanFlowResult, Clans, type ClanVisit } from '../clans/api.ts';
import { ClanDash } from './api.ts';
import { barParts, showBar } from './bar.ts';
import { handOutPending, skipOnboardings, whileOnboarding } from './flows.ts';
import { missionPage, missionPageParts, missionsPreview, previewParts } from './missions.ts';
import { hasEnded, isAllRegularMissionsCompleted, isHasActiveBonusMission, isRaceOn, noBar } from './model.ts';
import type { Onboarding } from './onboardings.ts';
import { type ClanDashPageParam, pageParams } from './page-params.ts';
import { showInfoPopup } from './popups.ts';
import { type ClanDashPurchaseSource, purchasePremium } from './premium.ts';
import { rankBanner, rankBannerParts, rankPage, rankPageParts } from './ranks.ts';
import { barState, log, missionsState, onboarding, rankState, rewardsState, updateMainStates } from './state.ts';
import { pageTabTip, rankingTip } from './tooltips.ts';

const tabs = ['Rewards', 'Missions', 'Rank'] as const;
type ClanDashPageTab = (typeof tabs)[number];

const Page = sceneView('Clans/ClanDash/sceneClanDashPage@.object', {
  pageSwitcher: states('pageSwitcher', ...tabs),
  tabs: holder('tabs'),
  finger: holder('rewardsFinger'),
  premium: counted(button('premiumBtn')),
  premiumLook: states('premiumLook', 'buy', 'bought', 'none'),
  reward: counted(button('rewardButton')),
  notEligible: holder('notEligibleHolder'),
  dashTimer: holder('dashTimerHolder'),
  barTimer: holder('barTimerHolder'),
  cooldown: holder('cooldownTooltip'),
  cooldownText: label('cooldownTxt'),
  empty: holder('dashEmpty'),
  noRace: holder('noRace'),
  noRaceText: label('noRaceTxt'),
  retry: counted(button('retryBtn')),
  ...barParts,
  ...previewParts,
  ...rankBannerParts,
  ...missionPageParts,
  ...rankPageParts,
});
type PageView = ViewOf<typeof Page>;
const Timer = sceneView('Clans/ClanDash/sceneTimer.object', timerParts);

const redMs = 7_200_000;

/** How long the player's missions run. It hurries only who still has something to do. */
async function dashTimer(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Timer, into);
  const missions = host.get(missionsState);
  stateSwitch(
    host,
    mapped(missions, ({ endTs }) => endTs),
    (me, endTs) => {
      view.timer.visible = !hasEnded(endTs);
      if (!view.timer.visible) return;
      const days = { singularDayText: words(host, 'clan_dash_day_left'), pluralDaysText: words(host, 'clan_dash_days_left') };
      countdown(me, {
        to: () => endTs,
        tick(left) {
          const isDone = isAllRegularMissionsCompleted(missions.value) && !isHasActiveBonusMission(missions.value);
          view.timer.state = !isDone && left <= redMs ? 'urgent' : 'calm';
          view.timeLeft.text = timeText(left, days);
        },
        done() {
          view.timer.visible = false;
          host.get(Session).start(updateMainStates);
        },
      });
    },
  );
}

/** Until the clan's bar closes. Everybody who follows the dash hears of that. */
async function clanDashBarTimer(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Timer, into);
  const bar = host.get(barState);
  stateSwitch(
    host,
    mapped(bar, ({ endTs }) => !hasEnded(endTs)),
    (me, isRunning) => {
      view.timer.visible = isRunning;
      if (!isRunning) return;
      countdown(me, {
        to: () => bar.value.endTs,
        tick(left) {
          view.timer.visible = left > 0; // the next dash may have begun
          view.timeLeft.text = roughTimeWithSeconds(left);
        },
        done() {
          host.get(Session).start(async (session) => {
            await updateMainStates(session);
            session.publish(ClanDash.stateUpdated);
          });
        },
      });
    },
  );
}

/** Who has just come from another clan waits for a while. */
function cooldown(host: Host, view: PageView): void {
  stateSwitch(
    host,
    mapped(host.get(barState), ({ cooldownEndTs }) => cooldownEndTs),
    (me, end) => {
      view.cooldown.visible = !hasEnded(end);
      if (!view.cooldown.visible) return;
      const days = { singularDayText: words(host, 'clan_dash_day'), pluralDaysText: words(host, 'clan_dash_days') };
      countdown(me, {
        to: () => end,
        tick: (left) => void (view.cooldownText.text = timeText(left, days)),
        done: () => void (view.cooldown.visible = false),
      });
    },
  );
}

/** Shows a tab as chosen. On the others a finger points to prizes that wait. */
function presentTab(host: Host, view: Pick<PageView, 'pageSwitcher' | 'finger'>, tab: string): void {
  const known = tabs.find((one) => one === tab);
  if (!known) return log.error(`Unknown tab to present = ${tab}`);
  view.pageSwitcher.state = known;
  const isCalling =
    host.get(rewardsState).value.isAvailable('bar') &&
    hasFlag(host, 'clanButtonNewBadge') &&
    !host.get(onboarding).value.hasActiveOnboarding;
  view.finger.visible = known !== 'Rewards' && isCalling;
}

function firstTab(host: Host, params: ReadonlySet<ClanDashPageParam>): ClanDashPageTab {
  if (params.has('MissionsTab')) return 'Missions';
  if (params.has('RankTab') && hasFlag(host, 'ClanRank')) return 'Rank';
  return 'Rewards';
}

const rounds = {
  Missions: {
    type: 'clan-dash-missions',
    steps: [
      ['clan_dash_round_missions', 'missions'],
      ['clan_dash_round_badges', 'Rewards'],
    ],
  },
  Rewards: {
    type: 'clan-dash-rewards',
    steps: [
      ['clan_dash_round_bar', 'passBar'],
      ['clan_dash_round_go', 'Missions'],
    ],
  },
  Rank: { type: 'clan-dash-rank', steps: [['clan_dash_round_rank', 'ranks']] },
} as const satisfies Record<ClanDashPageTab, { type: Onboarding; steps: readonly (readonly [text: string, node: string])[] }>;

/** The first time, the player is shown round from the tab on which they have come. */
async function showRound(host: Host, tab: ClanDashPageTab): Promise<void> {
  const { type, steps } = rounds[tab];
  await whileOnboarding(host, (me) =>
    tutorial(
      me,
      type,
      'Remote',
      steps.map(([text, node]) => ({ text: words(me, text), highlight: [node] })),
    ),
  );
  host.start((me) => skipOnboardings(me, type));
}

/** What the player's way here asks to be shown first. */
async function honour(
  host: Host,
  params: ReadonlySet<ClanDashPageParam>,
  purchase: (source: ClanDashPurchaseSource) => Promise<void>,
): Promise<void> {
  if (params.has('WithEligibleReachedPopup')) await showInfoPopup(host, 'ELIGIBLE');
  if (params.has('WithPremiumUnlockAnimation')) await showInfoPopup(host, 'PREMIUM_UNLOCKED');
  if (params.has('WithClaimWhatYoursOffer')) await purchase('ClanDashClaimWhatYoursOffer');
}

/** Waits for the race. Between two of them the player reads that, and after a failure they may try again. */
async function awaitRace(host: Host, view: PageView): Promise<void> {
  const bar = host.get(barState);
  const load = async () => {
    view.noRace.visible = false;
    view.empty.visible = true;
    const { barState: race, rewardsState: rewards } = await updateMainStates(host);
    view.empty.visible = false;
    const isLost = !race && !rewards;
    view.retry.visible = isLost;
    view.noRaceText.text = words(host, isLost ? 'clan_dash_lost' : 'clan_dash_next');
    view.noRace.visible = bar.value === noBar;
  };
  host.on(view.retry.tapped, load);
  host.on(bar.changed, (now) => void (view.noRace.visible &&= now === noBar));
  view.empty.visible = view.noRace.visible = false;
  if (bar.value === noBar || !host.get(rewardsState).value.isKnown) await load();
  else host.start(updateMainStates);
}

/** The server doesn't say when others have brought the clan on. */
const refreshMs = 60_000;
async function refreshOften(host: Host): Promise<void> {
  for (;;) {
    await host.delay(refreshMs);
    await updateMainStates(host);
  }
}

/** A dash that ends meanwhile closes the page, once the player has got what they have earned. */
export async function clanDashPage(host: Host, into: SceneNode, visit: ClanVisit): Promise<ClanFlowResult | void> {
  const view = await build(host, Page, into);
  keepTipsBelow(host, view.notEligible); // of its own tabs and those of the clan
  const session = host.get(Session);
  const params = new Set(host.get(pageParams));
  host.publish(ClanDash.pageOpened);
  host.own(() => session.publish(ClanDash.pageClosed));
  const bar = host.get(barState);
  await awaitRace(host, view);
  host.start(refreshOften);
  if (hasFlag(host, 'ClanRank')) host.start((me) => rankState.update(me));
  let { endTs } = bar.value;

  const purchase = (source: ClanDashPurchaseSource) => purchasePremium(host, source);
  showBar(host, view, params.has('WithPremiumUnlockAnimation'));
  missionsPreview(host, view);
  missionPage(host, view, () => visit.close('CLOSED'));
  view.tabs.find('Rank')!.hidden = !hasFlag(host, 'ClanRank');
  view.rankBanner.visible = false;
  if (hasFlag(host, 'ClanRank')) {
    rankBanner(host, view);
    rankPage(host, view);
  }
  cooldown(host, view);
  for (const timer of [dashTimer(host, view.dashTimer), clanDashBarTimer(host, view.barTimer)])
    timer.catch((error: unknown) => host.report(error));
  bar.watch(host, (now) => (view.premiumLook.state = now.isPremiumPurchased ? 'bought' : isRaceOn(now) ? 'buy' : 'none'));
  host.on(view.premium.tapped, () => purchase('ClanDashRibbonBuyPremiumButtonClicked'));
  host.on(view.reward.tapped, () => rankingTip(host, view.reward, bar.value));

  const tab = chooseTab(host, view.tabs, tabs, firstTab(host, params));
  tab.watch(host, (now) => {
    presentTab(host, view, now);
    if (now === 'Missions') host.publish(Clans.missionsSeen);
  });
  host.on(view.more.tapped, () => void (tab.value = 'Missions'));
  for (const source of [host.get(rewardsState).changed, host.get(onboarding).changed])
    host.on<unknown>(source, () => presentTab(host, view, tab.value));
  host.on(ClanDash.openTab, (name) => {
    const wanted = tabs.find((one) => one === name) ?? 'Rewards';
    tab.value = wanted;
  });
  host.on(ClanDash.eligibilityReached, () => showInfoPopup(host, 'ELIGIBLE'));

  const over = new Signal();
  const check = () => {
    endTs ||= bar.value.endTs;
    if (endTs > 0 && hasEnded(endTs)) over.emit();
  };
  host.on(ClanDash.stateUpdated, check);
  host.on(bar.changed, check); // the next dash may have come before the timer ran out
  host.start(async (me) => {
    await honour(me, params, purchase);
    await reaches(me, bar, (now) => now !== noBar);
    await freeScreen(me, { viewContext: placeOf(me) });
    await showRound(me, tab.value);
    tab.watch(me, (now) => {
      if (now !== 'Rank') me.start((one) => pageTabTip(one, view.notEligible, now === 'Missions' ? 'MISSIONS_TAB' : 'REWARDS_TAB'));
    });
    await me.next(over);
  });
  await host.next(over);
  await showInfoPopup(host, 'SEASON_END');
  await handOutPending(host);
  return 'BACK_TO_PREVIOUS_SCREEN';
}
