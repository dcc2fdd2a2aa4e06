import { BonusGames, BonusGameServer } from '../../../bonus/api.ts';
import { IRemoteAssetsHandler } from '../../../framework/view.ts';
import { InternalSlot } from '../../../machine/api.ts';
import { Chips } from '../../../minigames/chips/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { num } from '../../../runtime/record.ts';
import { Refused, Unreachable } from '../../../runtime/server.ts';
import { currencies, type CurrencyId } from '../../../runtime/server/kinds.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { InGameStoreMessages } from '../in-game-store/api.ts';
import { ServicePopups } from '../service-popups/api.ts';
import { MachineCalendar } from './api.ts';
import { CalendarModel } from './model.ts';
import { showCalendarPopup } from './popup.ts';
import { type CalendarInitData, CalendarServer, type CalendarState } from './server.ts';

const log = logger('MachineCalendar', Category.MACHINE);

/** How often, and after how many ms, a player who waits for the calendar is looked after. */
const [tries, pause] = [10, 2000];

/** Runs the calendar of the open machine until the host ends. */
export async function runCalendar(host: Host, data: CalendarInitData): Promise<void> {
  const { calendarId, skinId, miniGameId } = data;
  const model = new CalendarModel();
  const coin: CurrencyId = data.storeCurrencyId in currencies ? (data.storeCurrencyId as CurrencyId) : 'FUN_POINTS';
  /** The calendar on the screen. */
  let open: Host | undefined;

  const showErrorPopup = async (me: Host, publishesError: boolean) => {
    const [title, line, button] = ['popups_title_OopsWithDots', 'calendar_ErrorPopup_Text', 'popups_btnName_Ok'].map((key) =>
      words(me, key),
    );
    await me.ask(ServicePopups.contactSupport, { popupTextDescriptor: { title: title!, line: line!, button: button! } });
    if (publishesError) host.publish(MachineCalendar.error);
  };

  const getCalendarState = async (me: Host): Promise<CalendarState | undefined> => {
    try {
      return await me.ask(CalendarServer.state, { calendarId });
    } catch (error) {
      if (error instanceof Refused || error instanceof Unreachable) return undefined;
      throw error;
    }
  };

  /** Without `publishesError` nobody waits for it, and a failure stays unseen. */
  const updateCalendarState = async (me: Host, publishesError?: boolean) => {
    const state = await getCalendarState(me);
    model.stateIsAvailable = state !== undefined;
    if (state) {
      model.updateCalendarState(state);
      model.funPointsBalance = me.get(secondCurrencies).getCurrencyBalance(coin);
    } else if (publishesError !== undefined) {
      log.warn(`Calendar. Calendar getting state doesn't obtained from service, _calendarId = ${calendarId}`);
      open?.end();
      await showErrorPopup(me, publishesError);
    }
  };

  const loadCalendarResources = shared(host, async (me) => {
    const assets = me.get(IRemoteAssetsHandler);
    for (const tag of [data.calendarResourceTag, data.monthResourceTag])
      if (!(await me.wait(assets.request(tag)))) return log.error('Calendar assets are not loaded');
    model.resourcesAreReady = true;
    host.publish(MachineCalendar.assetsAreLoaded, true);
  });

  const isLoaded = async (me: Host) => {
    if (model.resourcesAreReady) return true;
    await loadCalendarResources();
    for (let i = 0; i < tries; i++) {
      await me.delay(pause);
      if (model.resourcesAreReady) return true;
    }
    log.log('ERROR', `Calendar. Calendar resources are not ready on trying to show calendar, _calendarId = ${calendarId}`, undefined, Category.MACHINE | Category.RESOURCES); // prettier-ignore
    await showErrorPopup(me, true);
    return false;
  };

  const showCalendar = shared(host, async (me, publishesError: boolean) => {
    await updateCalendarState(me, publishesError);
    if (!model.stateIsAvailable) return host.publish(MachineCalendar.closed);
    if (!(await isLoaded(me))) return;
    open = me.child();
    await showCalendarPopup(open, data, model, coin).finally(() => (open = undefined));
  });

  const updateAverageTotalBet = async () => {
    if (!isServed(host, Chips.rawData)) return; // no chips anywhere yet
    const key = data.averageTotalBetKey;
    const raw = await host.ask(Chips.rawData, { names: [key], machine: skinId });
    if (!raw) return log.warn(`CalendarGameController - there is no AverageTotalBet from Chips service with key ${key}`);
    model.averageTotalBet = num(raw[key]);
    if (key in raw) host.publish(MachineCalendar.averageTotalBetUpdated, model.averageTotalBet);
  };

  const checkForRestoredMiniGame = async () => {
    try {
      const { games } = await host.ask(BonusGameServer.infos, { type: miniGameId });
      if (games.length > 0) host.publish(MachineCalendar.startMiniGame, true);
      else host.publish(MachineCalendar.noMiniGame);
    } catch (error) {
      host.report(error);
      host.publish(MachineCalendar.miniGameFailed);
    }
  };

  const onMiniGameEnded = async (me: Host) => {
    model.savePreviousSpecialDays();
    await updateCalendarState(me, true);
    await me.get(secondCurrencies).refreshBalance('SILENT');
    if (model.stateIsAvailable) host.publish(MachineCalendar.updated, model);
  };

  /** The calendar shows the day that has brought the game, and leads to it. */
  const visitCalendar = shared(host, async (me, publishesError: boolean) => {
    if (model.availableMiniGameData) host.publish(InternalSlot.forceStopSound);
    await showCalendar(publishesError);
    const game = model.availableMiniGameData;
    if (!game) return host.publish(MachineCalendar.finishedMiniGame, true);
    model.clearMiniGameData();
    model.clearPreviousState();
    if (!model.stateIsAvailable) return;
    await me.ask(BonusGames.play, { guid: game.gameId, type: game.type, skinId, launchMode: 'MFE_BONUS' });
    await onMiniGameEnded(me);
  });

  host.on(MachineCalendar.startMiniGame, () => visitCalendar(true));
  host.on(InGameStoreMessages.closed, async ({ wasSuccessfulPurchase }) => {
    if (!wasSuccessfulPurchase) return;
    model.savePreviousSpecialDays();
    await updateCalendarState(host, true);
    if (model.stateIsAvailable) host.publish(MachineCalendar.afterPurchase, model);
  });
  answer(MachineCalendar, {
    open: () => visitCalendar(false),
  })(host);

  await checkForRestoredMiniGame();
  await loadCalendarResources();
  await updateCalendarState(host);
  await updateAverageTotalBet();
}
