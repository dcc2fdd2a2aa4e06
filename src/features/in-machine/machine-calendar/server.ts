import { byKey, flag, int, list, maybe, must, type Of, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const SpecialDay = { month: int, day: int, types: list(text), isWon: flag };
export type SpecialDay = Of<typeof SpecialDay>;

/** Months and days count from 1. */
const Pin = { pinMonthId: int, pinDayOfMonthId: int };
export type Pin = Of<typeof Pin>;
const MiniGame = { gameId: must(text), type: must(text) };
export type MiniGame = Of<typeof MiniGame>;
const CalendarState = {
  ...Pin,
  specialDays: list(SpecialDay),
  miniGame: maybe(MiniGame),
  /** The machine has a game craze. */
  isGameCraze: flag,
};
export type CalendarState = Of<typeof CalendarState>;

export const CalendarServer = server('stage_data:calendar_service_path', {
  state: get('client/calendar/{calendarId}', { calendarId: must(text) }, CalendarState, { isRepeatable: false, isForm: true }),
});

/** The pin has come to a day that brings a game. */
export const CalendarGameFound = message('calendar.miniGame', { calendarId: text, ...MiniGame }, 'UNHEARD');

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
  miniGameSkinId: int,
};
export type CalendarInitData = Of<typeof CalendarInitData>;
/** Machines with a calendar. */
export const CalendarSettings = { machines: byKey(CalendarInitData) };
