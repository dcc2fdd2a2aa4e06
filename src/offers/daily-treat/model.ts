import type { Bonus, Calendar } from './server.ts';

export const activeBonus = ({ bonuses }: Calendar): Bonus | undefined => bonuses.find(({ status }) => status === 'active');

/** Its last bonus can be collected, and all others have been. */
export function isPageCompleted({ bonuses, pageSize }: Calendar): boolean {
  const last = bonuses[pageSize - 1];
  return last !== undefined && last.status !== 'locked' && bonuses.filter(({ status }) => status === 'collected').length >= pageSize - 1;
}

/** Nothing comes after this page, or the calendar begins anew with each. */
export const isTreatCompleted = (calendar: Calendar): boolean =>
  isPageCompleted(calendar) && (calendar.isProlonged || calendar.currentPageIndex === calendar.totalPages - 1);
