import type { SceneNode } from '../../../engine/nodes/node.ts';
import { count } from '../../../framework/motion.ts';
import { build, button, holder, label, popup, sceneView, states } from '../../../framework/view.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import type { Host } from '../../../runtime/host.ts';
import type { CurrencyId } from '../../../runtime/server/kinds.ts';
import { play, type Stateful, wait } from '../../../runtime/steps.ts';
import { commas, words } from '../../../runtime/words.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { InGameStore } from '../in-game-store/api.ts';
import { MachineCalendar } from './api.ts';
import { type CalendarModel, daysIn, getDayTargetState, getDayWinState, MAX_MONTH_ID } from './model.ts';
import type { CalendarInitData, SpecialDay } from './server.ts';

type Day = SceneNode & Stateful<string>;
const skins = [
  { calendar: 'CalendarModule/Calendar/game/scene@.object', months: 'CalendarModule/Calendar/women/scene.object' },
  { calendar: 'CalendarModule/Calendar/game506/scene@.object', months: 'CalendarModule/Calendar/women506/scene.object' },
] as const;
/** The pictures of all months, of which one is seen. */
const months = skins.map((skin) => sceneView(skin.months, { months: holder('months') }));
const pictureOf = (month: number) => `girl_${month}`;

interface Visit {
  readonly data: CalendarInitData;
  readonly model: CalendarModel;
  readonly coin: CurrencyId;
}

const CalendarPopup = popup(
  ({ data }: Visit) => skins[data.skinIndex === 1 ? 1 : 0].calendar,
  {
    pages: holder('pages'),
    month: label('monthTxt'),
    picture: holder('pictureHolder'),
    days: holder('days'),
    pointer: states('pointer', 'land'),
    balance: label('balance_funPoints'),
    up: button('upBtn'),
    down: button('downBtn'),
    store: button('storeBtn'),
    back: button('backBtn'),
    game: holder('gameHint'),
  },
  async (view, { data, model, coin }: Visit, host) => {
    const { isLeapYear } = data;
    const pictures = await build(host, months[data.skinIndex === 1 ? 1 : 0]!, view.picture);
    const dayAt = (day: number) => view.days.find(`day_${day}`) as unknown as Day;
    let [shown, isFirstTime] = [model.pinMonthId - 1, true];

    const stateOf = ({ types, isWon }: SpecialDay) => (isWon ? getDayWinState(types) : getDayTargetState(types));
    const showDays = (special: readonly SpecialDay[]) => {
      const { pinMonthId, pinDayOfMonthId } = model;
      const isOver = (day: number) => shown + 1 < pinMonthId || (shown + 1 === pinMonthId && day < pinDayOfMonthId);
      for (let day = 1; day <= 31; day++) {
        const cell = dayAt(day);
        cell.visible = day <= daysIn(shown, isLeapYear);
        const known = special.find((each) => each.day === day);
        cell.state = known ? stateOf(known) : isOver(day) ? 'win_day' : 'default_target';
      }
    };
    const movePointer = async (from: number, to: number) => {
      view.pointer.visible = true;
      for (let day = from; day <= to; day++) {
        dayAt(day).add(view.pointer);
        await host.animate(play(view.pointer, 'land'));
      }
    };
    const addCurrentMonth = async (monthId: number) => {
      shown = monthId;
      view.month.text = words(host, `calendar_month_${monthId + 1}`);
      for (let month = 1; month <= MAX_MONTH_ID + 1; month++) pictures.months.find(pictureOf(month))!.visible = month === monthId + 1;
      showDays(model.getPreviousSpecialDaysByMonth(monthId + 1));
      view.pointer.visible = false;
      if (monthId + 1 === model.pinMonthId) await movePointer(model.pinDayOfMonthId, model.pinDayOfMonthId);
    };
    /** Days that have just got their colour come one after the other. */
    const onCalendarAfterPurchase = async () => {
      const added = model.getNewSpecialDaysAfterPurchase();
      if (added[0] && added[0].month !== shown + 1) await addCurrentMonth(added[0].month - 1);
      for (const day of added) if (day.month === shown + 1) await host.animate(play(dayAt(day.day), stateOf(day)), wait(120));
      model.clearPreviousState();
    };
    const onGirlClicked = () => host.animate(play(pictures.months.find(pictureOf(shown + 1)) as unknown as Day, 'intro'));

    view.game.visible = model.availableMiniGameData !== undefined;
    host.get(secondCurrencies).watch(host, coin, (balance) => {
      const delta = balance - model.funPointsBalance;
      model.funPointsBalance = balance;
      if (delta > 0) host.start((me) => me.animate(count(view.balance, balance - delta, balance, 600)));
      else view.balance.text = commas(balance);
    });
    await addCurrentMonth(shown);
    host.on(MachineCalendar.afterPurchase, onCalendarAfterPurchase);
    host.on(pictures.months.tapped, onGirlClicked);
    const isAffordable = data.minPrice > 0 && data.minPrice <= model.funPointsBalance;
    if (!model.availableMiniGameData && isAffordable && isFirstTime) void showTip(host, view.store, words(host, 'calendar_store_tip'));
    isFirstTime = false;

    for (;;) {
      const { up, down, store, back } = view;
      const [touched] = await host.choice({ up: up.tapped, down: down.tapped, store: store.tapped, back: back.tapped });
      if (touched === 'up') await addCurrentMonth(shown === 0 ? MAX_MONTH_ID : shown - 1);
      else if (touched === 'down') await addCurrentMonth(shown === MAX_MONTH_ID ? 0 : shown + 1);
      else {
        view.pointer.visible = false;
        await host.animate(play(view.pages as Day, `hide_${shown}`), wait(420));
        return touched === 'store' ? ('STORE' as const) : ('BACK' as const);
      }
    }
  },
  { showing: 'noFade' },
);

/** Shows the calendar over the reels until the player goes back to them, or on to its store. */
export async function showCalendarPopup(host: Host, data: CalendarInitData, model: CalendarModel, coin: CurrencyId): Promise<void> {
  const answer = await host.show(CalendarPopup, { data, model, coin });
  if (!answer && model.availableMiniGameData) host.publish(MachineCalendar.error);
  host.publish(MachineCalendar.closed);
  if (answer === 'STORE') host.publish(InGameStore.show);
}
