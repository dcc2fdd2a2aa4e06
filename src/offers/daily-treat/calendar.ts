import type { SceneNode } from '../../engine/nodes/node.ts';
import { busy } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { inTurns, rewardParts, type RewardStatus, showReward, showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, closes, counted, fetchAssets, holder, label, sceneView, states } from '../../framework/views/view.ts';
import { countdown, timeText } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { stateSwitch } from '../../runtime/observable.ts';
import { shared } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { collectRewards, faceOf } from '../../store/rewards/api.ts';
import { activeBonus, isTreatCompleted } from './model.ts';
import type { Bonus, Calendar } from './server.ts';
import { collectTreat, treats } from './treats.ts';

const tag = 'my_daily_treat';

const Treat = sceneView('Popups/MyDailyTreat/sceneTreat.object', { ...rewardParts, day: label('dayTxt'), take: button('treatBtn') });
const looks: Readonly<Record<Bonus['status'], RewardStatus>> = { locked: 'plain', active: 'ready', collected: 'taken' };

const CalendarPopup = popup(
  'Popups/MyDailyTreat/sceneCalendarMyDailyTreat@.object',
  {
    ...timerParts,
    week: states('weekIndicator', 'default', 'next'),
    weekText: label('weekTxt'),
    bonuses: holder('bonuses'),
    collect: counted(button('collectBtn')),
    next: label('nextTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  (view, _, host) => {
    const tiles = new Map<number, SceneNode>();
    const shown = rows(host, view.bonuses, Treat, (tile, { rewards, status, bonusIndex }: Bonus & { readonly id: number }, me) => {
      tiles.set(bonusIndex, tile.take);
      tile.day.text = words(me, 'dailyTreat_day', bonusIndex + 1);
      showReward(me, tile, inTurns(rewards.map((reward) => faceOf(reward))), looks[status]);
    });

    const collect = shared(host, async (me) => {
      const calendar = host.get(treats).value;
      const treat = calendar && activeBonus(calendar);
      if (!treat) return;
      await collectRewards(me, tiles.get(treat.bonusIndex) ?? view.collect, () => collectTreat(me, treat));
    });
    host.on(view.collect.tapped, collect);
    host.on(shown.tapped, ([, { status }]) => (status === 'active' ? collect() : undefined));

    let page: number | undefined;
    const writePage = () => {
      const { currentPageIndex = 0, totalPages = 0 } = host.get(treats).value ?? {};
      view.weekText.text = words(host, 'dailyTreat_week', currentPageIndex + 1, totalPages);
    };
    host.on(view.week.raised('changeCounter'), writePage);
    const showPage = ({ currentPageIndex }: Calendar) => {
      if (page === undefined) writePage();
      else if (page !== currentPageIndex) view.week.state = 'next';
      page = currentPageIndex;
    };
    stateSwitch(host, host.get(treats), (me, calendar) => {
      if (!calendar) return;
      showPage(calendar);
      shown.show(calendar.bonuses.map((bonus) => ({ ...bonus, id: bonus.bonusIndex })));
      showTimer(me, view, calendar.expirationDateTime);
      const isReady = activeBonus(calendar) !== undefined;
      view.collect.visible = isReady;
      view.next.visible = !isReady;
      if (isTreatCompleted(calendar)) view.next.text = words(me, 'dailyTreat_completed');
      else
        countdown(me, {
          to: () => calendar.nextBonusCreateTs,
          tick: (left) => (view.next.text = words(me, 'dailyTreat_next', timeText(left))),
        });
    });
  },
);

/** The calendar of the player's daily bonuses. */
export async function openCalendar(host: Host): Promise<void> {
  const calendar = await busy(host, async (me) => {
    if (!(await fetchAssets(me, tag))) throw new Error('MyDailyTreat assets loading failed!');
    return me.ask(treats);
  });
  if (calendar) await host.show(CalendarPopup);
}
