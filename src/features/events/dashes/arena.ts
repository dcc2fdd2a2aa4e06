import { changePlace, settle } from '../../../engine/layout/layout.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { arenaParts, chooseTab, showBadge, showTimer } from '../../../framework/views/kit-views.ts';
import { onResize } from '../../../framework/views/nodes.ts';
import { holder, label, list, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { reaches } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type DashPointsState, isCollectAvailable } from '../../../store/dash-points/api.ts';
import { collectSync, Dashes, DashesBar } from './api.ts';
import { challengeAssets, loadAssets, superChallengeAssets } from './assets.ts';
import { barParts, showBar } from './bar/bar.ts';
import { tellSeasonOver } from './bar/dash-max.ts';
import { scrollItems } from './bar/items.ts';
import { showCards } from './challenges/cards.ts';
import { challenges, shownChallenges } from './challenges/challenges.ts';
import type { Challenges } from './challenges/model.ts';
import { loadStreak, showStreak } from './momentum/streak.ts';
import { passParts, showPass } from './pass-track.ts';
import { dashesPass } from './server.ts';
import { superDash } from './super/super-dash.ts';
import { cardWidths, tallCard } from './theme.ts';
import { introduce, wantsIntroduction } from './tutorial.ts';

/** Where the arena opens. */
export type ArenaTarget = 'NONE' | 'SHARP_DASHER' | 'REWARDS' | 'MARKET';

const tabIds = ['DASHES', 'REWARDS'] as const;
const parts = {
  ...arenaParts,
  ...passParts,
  ...barParts,
  cards: list('cards'),
  noMissions: label('noMissionsTxt'),
  streak: holder('streakHolder'),
  tabs: holder('tabs'),
  missions: holder('missionsPage'),
  rewards: holder('rewardsPage'),
};

/** How many prizes wait on the bar. Those of a track that the player has not bought are locked. */
const waitingIn = (pass: DashPointsState): number =>
  scrollItems(pass, pass.purchasedType === 'PAID_PLUS' ? 'PAID_PLUS' : 'PAID', [])
    .flatMap(({ premium, free }) => [premium ?? [], free ?? []].flat())
    .filter(isCollectAvailable).length;

interface Visit {
  readonly target: ArenaTarget;
  /** The missions explain the arena, so they come first, wherever the player wants to go. */
  readonly isFirst: boolean;
}

/** The missions of the day, and the prizes to which they lead. */
function showTabs(host: Host, view: View<typeof parts>, { target, isFirst }: Visit): void {
  const wantsRewards = target === 'REWARDS' || target === 'MARKET';
  const hasMissions = host.get(challenges).value !== undefined;
  const chosen = chooseTab(host, view.tabs, tabIds, !hasMissions || (wantsRewards && !isFirst) ? 'REWARDS' : 'DASHES');
  const explain = async (me: Host) => {
    await introduce(me);
    if (wantsRewards && isFirst) chosen.value = 'REWARDS';
  };
  let [isBarShown, isIntroduced] = [false, false];
  chosen.watch(host, (tab) => {
    view.missions.visible = tab === 'DASHES';
    view.rewards.visible = tab === 'REWARDS';
    host.publish(Dashes.arenaTabChanged, { tab });
    if (tab === 'REWARDS' && !isBarShown) host.start(() => showBar(host, view, target === 'MARKET'));
    if (tab === 'DASHES' && !isIntroduced && hasMissions) host.start(explain);
    isBarShown ||= tab === 'REWARDS';
    isIntroduced ||= tab === 'DASHES';
  });
  const badge = view.tabs.find('REWARDS')?.find('tabBadge');
  host.get(dashesPass).watch(host, (now) => badge && showBadge(badge, now && waitingIn(now)));
  host.on(host.get(dashesPass).changed, async (now) => {
    if (now || chosen.value !== 'REWARDS') return;
    chosen.value = 'DASHES';
    await tellSeasonOver(host);
  });
}

/** Upright, the card of the moment stands alone, as large as the track and the treats, which not everybody has, leave it room. */
function fitCards(host: Host, { cards }: View<typeof parts>): void {
  const room = cards.parent!;
  const alone = cardWidths.wide + 8;
  const fit = () => {
    const scale = clamp((room.height - 20) / (tallCard + 8), 0.8, (room.width - 20) / alone);
    changePlace(cards, 'upright', {
      scale,
      size: [
        { share: 0, units: alone },
        { share: 1 / scale, units: 0 },
      ],
    });
  };
  settle(cards.game);
  fit();
  onResize(host, room, fit);
}

const Arena = popup(
  'DashesFacelift/Arena/sceneDashesArena@.object',
  parts,
  async (view, how: Visit, host) => {
    const collected = collectSync(host);
    const now = host.get(challenges).value;
    /** The missions are those of a day, the rewards those of a season. */
    const timed = () => {
      const [missions, pass] = [host.get(challenges).value ?? now, host.get(dashesPass).value];
      return (view.rewards.visible ? pass : undefined) ?? missions ?? pass;
    };
    showTimer(host, view, () => timed()?.endsAt ?? 0);
    host.get(shownChallenges).watch(host, (today) => void (view.noMissions.visible = !today));
    fitCards(host, view);
    showCards(host, view.cards, how.target === 'SHARP_DASHER');
    host.on(view.info.tapped, () => host.ask(DashesBar.openInfo));
    showPass(host, view);
    showTabs(host, view, how);
    host.start(() => showStreak(host, view.streak));
    await reaches(host, host.get(challenges), (later) => later !== undefined && (!now || dayOf(later) !== dayOf(now)));
    await collected(host);
    return 'OVER' as const;
  },
  { assets: 'DashesFacelift', back: false },
);

/** Missions of another day have other ids. */
const dayOf = ({ regular }: Challenges) => regular.challenges.map(({ id }) => id).join();

/** Opens it, or joins the visit that goes on already. */
export const openArena = sessionVisit(async (host: Host, target: ArenaTarget = 'NONE') => {
  host.publish(Dashes.lockTooltips); // the machine's icon lies behind the arena
  try {
    await visit(host, target);
  } finally {
    host.publish(Dashes.unlockTooltips);
  }
});

/** The arena needs the missions, or else the pass. Whatever else is in it may come later, and then it doesn't wait. */
const DASHES_ARENA_INITIALIZATION_TIMEOUT = 1500;

/** False on a day with neither missions nor a pass. */
async function prepare(host: Host): Promise<boolean> {
  const loadMissions = async () => {
    const now = (await host.ask(challenges)) ?? (await host.get(challenges).refresh()); // there may be some by now
    if (!now) return false;
    if (!(await loadAssets(host, challengeAssets(now)))) throw new Error('The scenes of the dashes have not come');
    return true;
  };
  const loadSuperDash = async () => {
    const now = hasFlag(host, 'superDash') ? await host.ask(superDash) : undefined;
    if (now) await loadAssets(host, superChallengeAssets(now.challenge));
  };
  const others = Promise.all([host.ask(dashesPass), loadSuperDash(), loadStreak(host)].map((one) => host.attempt<unknown>(one)));
  const [canShow] = await Promise.all([loadMissions(), Promise.race([others, host.delay(DASHES_ARENA_INITIALIZATION_TIMEOUT)])]);
  return canShow || (await host.ask(dashesPass)) !== undefined;
}

async function visit(host: Host, target: ArenaTarget): Promise<void> {
  for (;;) {
    if (!(await busy(host, prepare))) return;
    const isFirst = host.get(challenges).value !== undefined && (await wantsIntroduction(host));
    if ((await host.show(Arena, { target, isFirst })) !== 'OVER') return;
    // The day has ended while the player looked. What they had earned is in their inbox.
    await host.show(GenericPopup, { title: words(host, 'dashes_title'), lines: [words(host, 'dashes_newDay')], buttons: ['OK'] });
  }
}
