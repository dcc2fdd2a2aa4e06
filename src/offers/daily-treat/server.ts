import { Category, logger } from '../../runtime/log.ts';
import { flag, int, lenient, list, maybe, moment, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

// One that can't be read stays as a gap, so that the calendar is refused rather than shown without it.
const Bonus = { rewards: list(lenient(Sku)), status: text, bonusIndex: int };
/** One page of it, such as a week. The moments are those of the server's clock. */
const Calendar = {
  bonuses: list(lenient(Bonus)),
  totalPages: int,
  /** From 0. */
  currentPageIndex: int,
  pageSize: int,
  /** When the next bonus can be collected. */
  nextBonusCreateTs: moment,
  expirationDateTime: lenient(moment),
  /** It goes on after its last page. */
  isProlonged: flag,
};

export const DailyTreatServer = server('stage_data:my_daily_treat_service_path', {
  calendar: get('treats/calendar', {}, { calendar: maybe(Calendar) }),
  collect: post('treats/collect', { bonusIndex: must(int) }, { rewards: list(Sku), calendar: maybe(Calendar) }, { hasGuid: true }),
});

export const bonusStatuses = ['locked', 'active', 'collected'] as const;
export interface Bonus extends Omit<Of<typeof Bonus>, 'rewards'> {
  readonly rewards: Sku[];
  readonly status: (typeof bonusStatuses)[number];
}
export interface Calendar extends Omit<Of<typeof Calendar>, 'bonuses'> {
  readonly bonuses: Bonus[];
}

const bonusLog = logger('MyDailyTreatBonusDtoValidator', Category.FEATURE);
const calendarLog = logger('MyDailyTreatCalendarDtoValidator', Category.FEATURE);

function whatIsWrongWith(bonus: Of<typeof Bonus> | undefined): string | undefined {
  if (!bonus) return 'Bonus model is NULL.';
  const { rewards, status, bonusIndex } = bonus;
  if (rewards.length === 0) return 'Rewards list is not full!';
  if (rewards.includes(undefined)) return 'A reward cannot be read';
  if (!status) return 'Bonus status is NULL or EMPTY';
  if (!bonusStatuses.some((known) => known === status)) return `Bonus status ${status} is not supported.`;
  return bonusIndex < 0 ? `BonusIndex ${bonusIndex} is INVALID` : undefined;
}
function isValidBonus(bonus: Of<typeof Bonus> | undefined): boolean {
  const wrong = whatIsWrongWith(bonus);
  if (wrong) bonusLog.error(wrong);
  return !wrong;
}

/** Whatever makes no sense is logged. */
export function isValidCalendar(calendar: Of<typeof Calendar> | undefined): calendar is Calendar {
  if (calendar && !calendar.bonuses.every(isValidBonus)) return false;
  const wrong = !calendar
    ? 'Calendar dto is null!'
    : calendar.bonuses.length === 0
      ? 'Rewards list is not full!'
      : (['totalPages', 'currentPageIndex', 'pageSize'] as const)
          .filter((field) => calendar[field] < 0)
          .map((field) => `Invalid ${field} value ${calendar[field]}`)[0];
  if (wrong) calendarLog.error(wrong);
  return !wrong;
}
