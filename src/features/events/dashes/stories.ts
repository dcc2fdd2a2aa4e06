import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { holdArenaReward } from '../../../lobby/arena-rewards/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { dayNumber, hours, minutes } from '../../../stand-in/time.ts';
import { Dashes, DashesBar, RegularChallenges } from './api.ts';
import { type ArenaTarget, openArena } from './arena.ts';
import { SUPER_MISSION_ID } from './in-machine/widgets.ts';
import { openMarket } from './market/market.ts';
import { streakOf } from './momentum/stand-in.ts';
import { boost, dashes } from './pass/stand-in.ts';
import { showSeasonEndOffer } from './season-end/offer.ts';
import { dashesPass } from './server.ts';
import { dashesOf } from './stand-in.ts';
import { superDashOf } from './super/stand-in.ts';
import { sellExtraTime } from './super/widget.ts';
import { markTutorialSeen, tutorialType } from './tutorial.ts';

/** So many missions are finished; the next one runs, or has failed. */
const played =
  (done: number, then: 'RUNNING' | 'FAILED' | 'FINISHED' = 'RUNNING') =>
  (player: Player): void => {
    dashesOf(player).missions.forEach((mission, place) => {
      if (place < done) Object.assign(mission, { status: 'FINISHED', progress: mission.target });
      if (place !== done) return;
      const share = then === 'FINISHED' ? 1 : 0.6;
      const rewardId = then === 'FINISHED' ? holdArenaReward(player, [item(SkuId.GEMS, 25)]) : 0;
      Object.assign(mission, { status: then, progress: Math.floor(mission.target * share), spins: mission.spinsLimit * 0.8, rewardId });
    });
  };

/** The second stage of the booster runs. */
function superRuns(player: Player): void {
  played(7)(player);
  const own = superDashOf(player);
  own.isOpen = true;
  Object.assign(own.mission, { progress: 48, spins: 120 });
  boost(player);
  boost(player);
}

async function opens(host: Host, target?: ArenaTarget): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  markTutorialSeen(host);
  await openArena(host, target);
}

/** Nothing waits on any of the tracks. */
function collected(player: Player, points: number): void {
  dashes.addPoints(player, points);
  dashes.mine(player).collected = Array.from({ length: 20 }, (_, i) => `dashes_pass_${i}`);
}

const booster = (stageLevel: number, stageMultiplier: number) => ({
  stageLevel,
  stageMultiplier,
  stageExpiration: clock.now() + hours(2),
  boosterExpiration: clock.now() + hours(4),
  assetId: '',
  stages: [1, 2, 3].map((level) => ({ level, bundleId: 700 + level })),
  multipliers: [2, 3, 5],
});
export default stories(
  { opens: (host) => opens(host), isAlone: true, sees: 'containerDashesWide', closes: ['closeBtn'] },
  {
    // The missions explain themselves first, also to whoever comes for the prizes.
    firstVisit: { opens: (host) => openArena(host, 'REWARDS'), sees: 'bubbleTxt', closes: ['tutorialBtn', 'tutorialBtn', 'closeBtn'] },
    begun: (player) => void dashes.addPoints(player, 120),
    halfway: played(3),
    withoutTreats: (player) => (switchFor(player, { xTreat: false }), played(3)(player)),
    gift: played(2, 'FINISHED'),
    collected: {
      given: played(2, 'FINISHED'),
      taps: ['//containerDashesWide//collectRewardBtn'],
      sees: 'filler',
      closes: ['closeBtn'], // the popup before it closes by itself
    },
    power: played(5),
    outOfSpins: {
      given: played(3, 'FAILED'),
      opens: (host) => host.ask(RegularChallenges.extendSpins, { progress: 60 }),
      sees: 'priceTxt',
    },
    superDash: {
      given: (player) => void holdArenaReward(player, [item(SkuId.GEMS, 100)]),
      opens: (host) =>
        host.ask(Dashes.collect, {
          rewardId: '1',
          bundleId: 'dash_power_2',
          superDash: () => ({
            nextDash: 'Win 50 times with a bet of 10,000 or more',
            boosters: { previous: booster(1, 2), current: booster(2, 3) },
          }),
        }),
      taps: ['continueBtn'],
      sees: 'multiplierTxt',
      closes: [],
    },
    superWaits: {
      given: (player) => (played(5, 'FINISHED')(player), Object.assign(superDashOf(player), { isOpen: true })),
      sees: 'missionProgress',
    },
    superRuns: {
      given: superRuns,
      sees: 'dashPointsMultiplierTxt',
    },
    rewards: {
      given: (player) => dashes.addPoints(player, 130),
      opens: (host) => opens(host, 'REWARDS'),
      sees: 'premiumBtn',
    },
    rewardsMax: {
      given(player) {
        dashes.buy(player, 'PAID_PLUS');
        dashes.addPoints(player, 210);
      },
      opens: (host) => opens(host, 'REWARDS'),
      sees: 'premiumBtn',
    },
    betweenSeasons: {
      async opens(host) {
        host.start(() => opens(host));
        await host.next(Dashes.arenaTabChanged);
        host.get(dashesPass).replace(undefined);
      },
      taps: ['REWARDS'],
      sees: 'noSeasonTxt',
    },
    // With so many points, the better tracks are sold until the season's last day.
    dashMax: {
      given: (player) => collected(player, 350),
      opens: (host) => host.ask(DashesBar.purchase, { source: 'UNKNOWN' }),
      sees: 'buyBtnMoreOffers',
    },
    dashMaxPlus: {
      given: (player) => (collected(player, 350), dashes.buy(player, 'PAID')),
      opens: (host) => host.ask(DashesBar.purchase, { source: 'UNKNOWN' }),
      sees: 'buyBtnRegular',
    },
    market: {
      given: (player) => dashes.addPoints(player, 1000),
      opens: (host) => openMarket(host),
      sees: 'costTxt',
    },
    marketItem: {
      given: (player) => collected(player, 1000),
      opens: (host) => opens(host, 'REWARDS'),
      sees: 'marketBtn',
    },
    seasonEnd: { given: (player) => dashes.addPoints(player, 400), opens: (host) => showSeasonEndOffer(host), sees: 'txt_newPrice' },
    streak: {
      given(player) {
        switchFor(player, { xTreat: true }); // or the way of the pass stands in its place
        Object.assign(streakOf(player), { streak: 3, lastDay: dayNumber() - 1 });
      },
      sees: 'dayTxt',
    },
    icon: {
      machine: 585,
      given: (player) => (switchFor(player, { gb20MachinePanelMain: false }), played(3)(player)),
      opens() {},
      sees: 'dailyIconBtn',
      isInRoom: true,
      closes: [],
    },
    boosterWidget: {
      machine: 585,
      given: (player) => (switchFor(player, { levelMap: false, prizeCraze: false }), superRuns(player)), // their notices would turn the list away
      async opens(host) {
        const widget = { type: 'DASHES', mission: SUPER_MISSION_ID } as const;
        await revealWidget(host, widget);
        await sellExtraTime(host);
      },
      sees: 'offerTxt',
      closes: [],
    },
    widget: {
      machine: 585,
      async opens(host) {
        await revealWidget(host, 'DASHES');
      },
      sees: 'widgetBtn',
      isInRoom: true,
      closes: [],
    },
    // Count and time side by side are the longest line that the widget has to hold.
    widgetLastHour: {
      machine: 585,
      given(player) {
        played(1)(player);
        Object.assign(dashesOf(player).season, { endsAt: clock.now() + minutes(59) });
      },
      async opens(host) {
        await revealWidget(host, 'DASHES');
      },
      sees: 'widgetBtn',
      isInRoom: true,
      closes: [],
    },
  },
);
