import { event, request, topic } from '../../../runtime/bus.ts';
import type { CalendarModel } from './model.ts';

/** The calendar of a machine, in which the player walks through the year. */
export const MachineCalendar = topic('GB.MachineCalendar', {
  open: request('OpenMachineCalendar'),
  promotionBought: event<{ promotion: 'FUN_TIME' | 'GAME_CRAZE' }>('PromotionBought'),
  assetsAreLoaded: event<true>('CALENDAR_ASSETS_ARE_LOADED'),
  averageTotalBetUpdated: event<number>('CALENDAR_AVERAGE_TOTAL_BET_UPDATED'),
  /** A game that the calendar has given waits to be played. */
  startMiniGame: event<true>('START_MINI_GAME_ANIM'),
  noMiniGame: event('RESTORED_MINI_GAME_UNAVAILABLE'),
  miniGameFailed: event('FAILED_MINI_GAME_ANIM'),
  finishedMiniGame: event<true>('FINISHED_MINI_GAME_ANIM'),
  afterPurchase: event<CalendarModel>('CALENDAR_AFTER_PURCHASE'),
  updated: event<CalendarModel>('CALENDAR_UPDATED'),
  closed: event('CALENDAR_CLOSED'),
  error: event('CALENDAR_ERROR_OCCURED'),
});
