import { byKey, flag, int, list, maybe, must, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const SpecialDay = { month: int, day: int, types: list(text), isWon: flag };
export type SpecialDay = Of<typeof SpecialDay>;

/** Months and days count from 1. */
const CalendarState = {
  pinMonthId: int,
  pinDayOfMonthId: int,
  specialDays: list(SpecialDay),
  miniGame: maybe({ gameId: must(text), type: must(text) }),
};
export type CalendarState = Of<typeof CalendarState>;

export const CalendarServer = server('stage_data:calendar_service_path', {
  state: get('client/calendar/{calendarId}', { calendarId: must(text) }, CalendarState),
});

const CalendarInitData = {
  calendarId: must(text),
  /** Of the machine. */
  skinId: int,
  averageTotalBetKey: text,
  calendarResourceTag: text,
  monthResourceTag: text,
  /** 0 or 1. */
  skinIndex: int,
  isLeapYear: flag,
  storeCurrencyId: text,
  /** The type of its game. */
  miniGameId: text,
  /** What the cheapest promotion costs. */
  minPrice: int,
};
export type CalendarInitData = Of<typeof CalendarInitData>;
/** Machines with a calendar. */
export const CalendarSettings = { machines: byKey(CalendarInitData) };
