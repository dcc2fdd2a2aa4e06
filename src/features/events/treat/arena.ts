/** The pastry shop: a week of treats, one for each day in a row. */

import { orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, holder, label, sceneView, states, type View } from '../../../framework/views/view.ts';
import { countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural, words } from '../../../runtime/words.ts';
import { collectRewards, showRewards } from '../../../store/rewards/api.ts';
import { FeatureInfo } from '../../shared/feature-info/api.ts';
import { Treat, X_TREAT_INFO_TAG } from './api.ts';
import { lostFlow } from './lost.ts';
import type { TreatPeriod, TreatState } from './server.ts';
import { claim, startOver, treatOf } from './treat.ts';

const betweenPeriodsMs = 50;
/** Pictures of the operators, where they have some. */
const dynamicAssetId = 'x_treat_info';

/**
 * Both milestone scenes, for one reward and for several, are built on these same names, so a part
 * added here must exist in both.
 */
const parts = {
  period: states('period', 'away', 'appears'),
  look: states('milestone', 'ahead', 'today', 'taken', 'lost'),
  rewards: holder('dayRewards'),
  day: label('dayTxt'),
  claim: counted(button('claimBtn')),
};
const MultiMilestone = sceneView('XTreat/Arena/sceneMilestoneItemViewContentMulti.object', parts);
const SingleMilestone = sceneView('XTreat/Arena/sceneMilestoneItemViewContentSingle.object', parts);
const rewardPlace = { icon: holder('rewardIcon'), caption: label('rewardTxt') };
const Prize = sceneView('XTreat/Arena/scenePrize.object', rewardPlace);
const PrizeRow = sceneView('XTreat/Arena/scenePrizeRow.object', rewardPlace);
type MilestoneView = View<typeof parts>;

interface Day extends TreatPeriod {
  readonly id: number;
  readonly look: 'ahead' | 'today' | 'taken' | 'lost';
}
/**
 * A claimed day is 'taken' even when it is the current one. With days 1 and 2 claimed and index 3,
 * day 3 is 'today', or 'lost' if the streak is, and day 4 is 'ahead'.
 */
export const daysOf = ({ periods, currentPeriod: { index, momentumStatus } }: TreatState): Day[] =>
  periods.map((period) => {
    const today = momentumStatus === 'LOST' ? 'lost' : 'today';
    return { ...period, id: period.index, look: period.isClaimed ? 'taken' : period.index === index ? today : 'ahead' };
  });

/** The days before today in the order in which they appear, the last one first. */
export const daysBefore = (index: number): number[] => Array.from({ length: Math.max(0, index - 1) }, (_, i) => index - 1 - i);

interface Visit {
  readonly treatType: string;
  readonly state: TreatState;
  /** The player has just begun anew. */
  readonly hasResetProgression: boolean;
}

/**
 * Ends with CLOSED or REOPEN. On REOPEN showArena in index.ts fetches the state anew and shows the
 * popup once more, now with hasResetProgression, so that the days come in through resetIntro
 * instead of intro.
 */
export const TreatArena = popup(
  'XTreat/Arena/sceneXTreatArena@.object',
  {
    screen: states('arenaScreen', 'ShowingPhase1', 'ShowingPhase2', 'ShowingReset'),
    upper: holder('upperPeriods'),
    lower: holder('lowerPeriods'),
    title: label('streakTxt'),
    lost: holder('lostButtons'),
    streakOn: counted(button('streakOnBtn')),
    startOver: counted(button('startOverBtn')),
    timer: label('timerTxt'),
    info: button('infoBtn'),
    close: closes('closeBtn', 'CLOSED'),
  },
  async (view, { treatType, state, hasResetProgression }: Visit, host) => {
    const treats = host.get(treatOf({ treatType }));
    const views = new Map<number, MilestoneView>();
    /** Those that have appeared stay when their line is filled anew. */
    const shown = new Set<number>();
    // The index is noted even when its line has not been filled yet; fillDay looks it up and lets
    // the day start as visible. A second call for the same day changes nothing, which intro relies
    // on for the last day.
    const appear = (index: number) => {
      shown.add(index);
      const item = views.get(index);
      if (item && item.period.state !== 'appears') item.period.state = 'appears';
    };

    /** It belongs to the arena: the day's own life ends when it is filled anew. */
    const act = (buttons: readonly MilestoneView['claim'][], deed: (me: Host) => Promise<unknown>): void => {
      // Locked until the deed has ended, also by failure, so that a second tap cannot start it
      // again meanwhile.
      for (const each of buttons) each.enabled = false;
      host.start((me) =>
        orTellFailure(me, deed(me)).finally(() => {
          for (const each of buttons) each.enabled = true;
          showDays(treats.value ?? state);
        }),
      );
    };
    const fillDay = async (item: MilestoneView, { index, look, rewards }: Day, me: Host) => {
      views.set(index, item);
      item.period.state = shown.has(index) ? 'appears' : 'away';
      item.look.state = look;
      item.day.text = words(me, 'treat_day', index);
      // The tile follows the same test as sceneOf: a single reward gets Prize, any other number
      // PrizeRow, and no more than the first three are shown.
      await showRewards(me, item.rewards, rewards.slice(0, 3), { tile: rewards.length === 1 ? Prize : PrizeRow, isShort: 'always' });
      me.on(item.claim.tapped, () => act([item.claim], (one) => collectRewards(one, item.claim, (it) => claim(it, treatType))));
    };
    const sceneOf = ({ rewards }: Day) => (rewards.length === 1 ? SingleMilestone : MultiMilestone);
    const [upper, lower] = [view.upper, view.lower].map((line) => rows(host, line, sceneOf, fillDay));
    const showDays = (now: TreatState) => {
      const all = daysOf(now);
      // A week of seven days fills four places above and three below.
      upper!.show(all.slice(0, 4));
      lower!.show(all.slice(4));
      view.lost.visible = all.some(({ look }) => look === 'lost');
      view.title.text = plural(host, 'treat_streak_{0}', now.streak);
    };

    // The two share one lock: while the player is deciding about going on, the streak can't be
    // started over, and the other way round.
    const ways = [view.streakOn, view.startOver];
    // Going on costs something, and the popup says how much.
    host.on(view.streakOn.tapped, () =>
      act(ways, async (me) => (await lostFlow(me, treatType)) === 'RESET' && me.publish(Treat.reopenArena)),
    );
    host.on(view.startOver.tapped, () =>
      act(ways, async (me) => {
        // The arena is reopened only after this has succeeded. A failure thrown here skips the
        // event, so the popup stays and its buttons are enabled again.
        await startOver(me, treatType);
        me.publish(Treat.reopenArena);
      }),
    );

    const { index } = state.currentPeriod;
    /** The best treat comes first, then the other days ahead, today, and at last what lies behind the player. */
    const intro = async (me: Host) => {
      // All four waits begin before the state changes, because the scene raises these marks while
      // it plays, and one raised before its listener was there would be missed.
      const last = me.next(view.screen.raised('startPeriodLast'));
      const today = me.next(view.screen.raised('startPeriodToday'));
      const before = me.next(view.screen.raised('startPeriodsMissedClaimed'));
      const after = me.next(view.screen.raised('startPeriodsAfterToday'));
      view.screen.state = 'ShowingPhase1';
      await last;
      // Without any periods it falls back to today's index.
      appear(state.periods.at(-1)?.index ?? index);
      await after;
      // On day 3 of 7 the order is 7, then 4, 5 and 6, then 3, and at last 2 and 1, 50 ms apart.
      for (const period of state.periods) if (period.index > index) appear(period.index);
      view.screen.state = 'ShowingPhase2';
      await today;
      appear(index);
      await before;
      for (const day of daysBefore(index)) {
        appear(day);
        await me.delay(betweenPeriodsMs);
      }
    };
    const resetIntro = async (me: Host) => {
      view.screen.state = 'ShowingReset';
      for (const period of state.periods) {
        appear(period.index);
        await me.delay(betweenPeriodsMs);
      }
    };

    countdown(host, {
      // Read from the live state, so that the clock can go on to a new end after the refresh in
      // done. The opening state serves until there is a value.
      to: () => (treats.value ?? state).currentPeriod.endsAt,
      tick: (left) => (view.timer.text = timeText(left, { timeFormat: 'hh\\:mm\\:ss', timeText: words(host, 'treat_periodEnd') })),
      done: () => host.start((me) => me.attempt(treats.refresh())),
    });
    host.on(view.info.tapped, async () => {
      // Stays disabled until the info has been answered; the finally enables it also when that
      // fails.
      view.info.enabled = false;
      try {
        await host.ask(FeatureInfo.open, {
          skinId: X_TREAT_INFO_TAG,
          title: words(host, 'treat_title'),
          staticAssetsTag: X_TREAT_INFO_TAG,
          dynamicAssetTag: dynamicAssetId,
        });
      } finally {
        view.info.enabled = true;
      }
    });
    // This also brings in changes from elsewhere, such as the renewal that followServer starts on
    // a notification. An undefined state is skipped, and the days shown so far remain.
    treats.watch(host, (now) => now && showDays(now));
    host.start(async (me) => {
      // The tutorial highlights the upper line, so it comes only after the days have appeared.
      await (hasResetProgression ? resetIntro(me) : intro(me));
      await tutorial(me, 'xtreat-arena', 'Local', [{ text: words(me, 'treat_tutorial'), highlight: [view.upper] }]);
    });
    const [how] = await host.choice({ CLOSED: Treat.closeArena, REOPEN: Treat.reopenArena });
    return how;
  },
  { assets: 'x_treat' },
);
