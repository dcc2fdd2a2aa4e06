import { chipsOf, names } from '../../../bonus/chips/stand-in.ts';
import { holdBonusGame, heldBonusGames } from '../../../bonus/games.stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { hears, serverEvent, Spun } from '../../../stand-in/events.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { colours, daysIn, MAX_MONTH_ID } from './model.ts';
import { CalendarGameFound, type CalendarInitData, CalendarServer, type SpecialDay } from './server.ts';

export const calendars = {
  fair: {
    calendarId: 'fair',
    skinId: 12,
    averageTotalBetKey: 'FAIR_AVERAGE_TOTAL_BET',
    calendarResourceTag: 'CalendarModule/Calendar/game',
    monthResourceTag: 'CalendarModule/Calendar/women',
    skinIndex: 0,
    isLeapYear: false,
    storeCurrencyId: 'FUN_POINTS',
    miniGameId: 'TinselNuts_mfe',
    miniGameSkinId: 12,
  },
  stars: {
    calendarId: 'stars',
    skinId: 297,
    averageTotalBetKey: 'STARS_AVERAGE_TOTAL_BET',
    calendarResourceTag: 'CalendarModule/Calendar/game506',
    monthResourceTag: 'CalendarModule/Calendar/women506',
    skinIndex: 1,
    isLeapYear: true,
    storeCurrencyId: 'STAR_COINS',
    miniGameId: 'FireflyLanterns_mfe',
    miniGameSkinId: 297,
  },
} satisfies Record<string, CalendarInitData>;
type Name = keyof typeof calendars;

operators({
  settings: { MACHINE_CALENDAR: { machines: Object.fromEntries(Object.values(calendars).map((each) => [each.skinId, each])) } },
});

for (const { averageTotalBetKey, skinId } of Object.values(calendars))
  names(averageTotalBetKey, (player, machine) => (machine === skinId ? chipsOf(player, skinId).averageTotalBet : undefined));

/** Coloured days of a month, always the same. */
const daysOf = (calendarId: string, month: number): SpecialDay[] => {
  const random = seeded(calendarId, month);
  const { isLeapYear } = calendars[calendarId as Name];
  return random
    .sample(
      Array.from({ length: daysIn(month - 1, isLeapYear) }, (_, i) => i + 1),
      4,
    )
    .sort((a, b) => a - b)
    .map((day) => ({ month, day, types: [random.pick(colours)], isWon: false }));
};

const begin = (calendarId: string) => ({
  month: 1,
  day: 1,
  /** Paid spins since the last day. */
  spins: 0,
  gameCrazeUntil: 0,
  specialDays: Array.from({ length: MAX_MONTH_ID + 1 }, (_, i) => daysOf(calendarId, i + 1)).flat(),
});
const own = keeps('machineCalendars', () => ({}) as Partial<Record<Name, ReturnType<typeof begin>>>);
export const calendarOf = (player: Player, name: Name) => (own(player)[name] ??= begin(name));

/** Every tenth paid spin of its machine is another day. A coloured one brings a game for a small part of the bet. */
hears(Spun, (player, { machine, kind, bet }) => {
  const known = Object.values(calendars).find(({ skinId }) => skinId === machine);
  if (!known || kind !== 'spin') return;
  const calendar = calendarOf(player, known.calendarId as Name);
  if (++calendar.spins < 10) return;
  calendar.spins = 0;
  if (calendar.day < daysIn(calendar.month - 1, known.isLeapYear)) calendar.day++;
  else [calendar.day, calendar.month] = [1, (calendar.month % (MAX_MONTH_ID + 1)) + 1];
  if (calendar.day === 1 && calendar.month === 1) calendar.specialDays = begin(known.calendarId).specialDays;
  const special = calendar.specialDays.find(({ month, day }) => month === calendar.month && day === calendar.day);
  if (!special || special.isWon) return;
  special.isWon = true;
  const type = known.miniGameId;
  tell(player, CalendarGameFound, {
    calendarId: known.calendarId,
    gameId: holdBonusGame(player, { type, bet: Math.ceil(bet / 10) }),
    type,
  });
});

/** Each week of a promotion colours three more days of this month. */
export const PromotionStarted = serverEvent<{ readonly machine: number; readonly weeks: number; readonly gameCrazeUntil: number }>();
hears(PromotionStarted, (player, { machine, weeks, gameCrazeUntil }) => {
  const known = Object.values(calendars).find(({ skinId }) => skinId === machine);
  if (!known) return;
  const calendar = calendarOf(player, known.calendarId as Name);
  const { month, day: today, specialDays } = calendar;
  calendar.gameCrazeUntil = gameCrazeUntil;
  const isFree = (day: number) => day > today && !specialDays.some((each) => each.month === month && each.day === day);
  const free = Array.from({ length: daysIn(month - 1, known.isLeapYear) }, (_, i) => i + 1).filter(isFree);
  const random = seeded(known.calendarId, month, today, weeks);
  for (const day of random.sample(free, 3 * weeks)) specialDays.push({ month, day, types: [random.pick(colours)], isWon: false });
});

export const machineCalendarStandIn = standIn(CalendarServer, {
  state(player, { calendarId }) {
    const { miniGameId } = calendars[calendarId as Name] ?? refuse(404, `There is no calendar ${calendarId}.`);
    const { month, day, specialDays, gameCrazeUntil } = calendarOf(player, calendarId as Name);
    const [miniGame] = heldBonusGames(player, miniGameId);
    return { pinMonthId: month, pinDayOfMonthId: day, specialDays, miniGame, isGameCraze: gameCrazeUntil > clock.now() };
  },
});
