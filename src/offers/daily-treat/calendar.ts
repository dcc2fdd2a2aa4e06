/*
 * Shows the calendar of daily treats and keeps it in step with the treats state for as long as it
 * is open. Each new calendar from that state refills the tiles, or, if its page has changed, first
 * plays the old week out and the new one in. Tapping the button or the active tile collects
 * today's treat. The popup closes by itself once there is no calendar any more.
 */
import type { SceneNode } from '../../engine/nodes/node.ts';
import { busy } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { inTurns, rewardParts, type RewardStatus, showReward, showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, closes, counted, fetchAssets, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import { countdown, timeText } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { reaches, stateSwitch } from '../../runtime/observable.ts';
import { shared } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { collectRewards, faceOf } from '../../store/rewards/api.ts';
import { activeBonus, isTreatCompleted } from './model.ts';
import type { Bonus } from './server.ts';
import { collectTreat, treats } from './treats.ts';

/**
 * The name of the package in art.ts, which has to be fetched before the scene can show its cake.
 */
const tag = 'my_daily_treat';

const treatParts = { ...rewardParts, day: label('dayTxt'), take: button('treatBtn') };
const Treat = sceneView('Popups/MyDailyTreat/sceneTreat.object', treatParts);
const GrandTreat = sceneView('Popups/MyDailyTreat/sceneGrandTreat.object', treatParts);
/**
 * The rows get an id with each bonus; showBonuses takes it from bonusIndex.
 */
type Shown = Bonus & { readonly id: number };
const looks: Readonly<Record<Bonus['status'], RewardStatus>> = { locked: 'plain', active: 'ready', collected: 'taken' };

const CalendarPopup = popup(
  'Popups/MyDailyTreat/sceneCalendarMyDailyTreat@.object',
  {
    ...timerParts,
    week: states('weekIndicator', 'default', 'next'),
    weekText: label('weekTxt'),
    calendar: states('calendar', 'default', 'left', 'next'),
    bonuses: holder('bonuses'),
    grand: holder('grandTreat'),
    collect: counted(button('collectTreatBtn')),
    next: holder('nextTreat'),
    nextText: label('nextTreatTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, _, host) => {
    const now = host.get(treats);
    // The button of each tile by bonusIndex, so that a collected reward can set out from its own
    // tile.
    const tiles = new Map<number, SceneNode>();
    const fill = (tile: View<typeof treatParts>, { rewards, status, bonusIndex }: Shown, me: Host) => {
      tiles.set(bonusIndex, tile.take);
      tile.day.text = status === 'active' ? words(me, 'dailyTreat_today') : words(me, 'dailyTreat_day', bonusIndex + 1);
      showReward(me, tile, inTurns(rewards.map((reward) => faceOf(reward))), looks[status]);
    };
    const shown = rows(host, view.bonuses, Treat, fill);
    const last = rows(host, view.grand, GrandTreat, fill);

    // One function for the button and the tiles. It looks up the active bonus at the time of the
    // tap, and does nothing if there is none.
    const collect = shared(host, async (me) => {
      const treat = now.value && activeBonus(now.value);
      if (!treat) return;
      // Without a tile for this bonus, the reward starts from the collect button.
      const from = tiles.get(treat.bonusIndex) ?? view.collect;
      await collectRewards(me, from, (session) => collectTreat(session, treat), { overlay: 'invisible' });
    });
    host.on(view.collect.tapped, collect);
    for (const { tapped } of [shown, last]) host.on(tapped, ([, { status }]) => (status === 'active' ? collect() : undefined));

    // The page on show. It starts with the current one, so that opening the calendar doesn't play
    // the change of weeks.
    let page = now.value?.currentPageIndex;
    // Pages count from 0 and weeks from 1: index 0 of 2 pages is written as week 1 of 2.
    const writeWeek = () => {
      const { currentPageIndex = 0, totalPages = 0 } = now.value ?? {};
      view.weekText.text = words(host, 'dailyTreat_week', currentPageIndex + 1, totalPages);
    };
    // The last bonus goes to the large tile and those before it to the small ones: of seven,
    // indices 0 to 5 and then 6. With no bonuses, both are empty.
    const showBonuses = () => {
      const all = (now.value?.bonuses ?? []).map((bonus) => ({ ...bonus, id: bonus.bonusIndex }));
      shown.show(all.slice(0, -1));
      last.show(all.slice(-1));
    };
    writeWeek();
    host.on(view.week.raised('changeCounter'), writeWeek);
    // The old week has faded out.
    host.on(view.calendar.raised('animationFinished'), () => {
      // The tiles are filled before they fade in again, and from now.value, so they show the
      // latest calendar even if another has come during the fade.
      showBonuses();
      view.calendar.state = 'next';
    });
    stateSwitch(host, now, (me, calendar) => {
      if (!calendar) return;
      const { currentPageIndex, expirationDateTime = 0, nextBonusCreateTs, isProlonged } = calendar;
      // On a new page the tiles stay as they are until the fade has ended. Updates that arrive
      // during it leave them alone, too, or the new week would appear in the old one's fading
      // tiles.
      if (page !== currentPageIndex) {
        page = currentPageIndex;
        view.week.state = 'next';
        view.calendar.state = 'left';
      } else if (view.calendar.state !== 'left') showBonuses();

      view.timer.visible = expirationDateTime > 0;
      showTimer(me, view, expirationDateTime);
      const isReady = activeBonus(calendar) !== undefined;
      // A prolonged calendar is never over: when its page is completed, it goes on to count down
      // to the next treat.
      const isOver = isTreatCompleted(calendar) && !isProlonged;
      view.collect.visible = isReady;
      // Hidden while a treat can be collected, as it lies in the button's place. Without an active
      // bonus, an end or a time for the next one, neither is shown.
      view.next.visible = !isReady && (isOver || nextBonusCreateTs > 0);
      if (isOver) view.nextText.text = words(me, 'dailyTreat_completed');
      else
        countdown(me, { to: () => nextBonusCreateTs, tick: (left) => (view.nextText.text = words(me, 'dailyTreat_next', timeText(left))) });
    });
    // Keeps the popup open until the state has no calendar; the close button is the player's own
    // way out.
    await reaches(host, now, (calendar) => !calendar);
    return 'ENDED' as const;
  },
);

/** The calendar of the player's daily bonuses. */
export async function openCalendar(host: Host): Promise<void> {
  const calendar = await busy(host, async (me) => {
    // A failed download ends here with an error, before the popup could open without its pictures.
    if (!(await fetchAssets(me, tag))) throw new Error('MyDailyTreat assets loading failed!');
    return me.ask(treats);
  });
  // Without a calendar there is nothing to show, and the call ends quietly.
  if (calendar) await host.show(CalendarPopup);
}
