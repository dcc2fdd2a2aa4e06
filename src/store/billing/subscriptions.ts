import { days, minutes } from '../../runtime/durations.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { StoreKitProduct } from './plugins.ts';

type Mapper = (date: number, count: number, unit: string) => number;

const complain = (tag: string, unit: string) => logger(tag, Category.PAYMENTS).error(`Could not apply unit ${unit} to transaction date.`);

/** The 31st and one month is the last day of the next month. */
function addMonths(date: number, months: number): number {
  const [from, to] = [new Date(date), new Date(date)];
  to.setUTCMonth(from.getUTCMonth() + months);
  return to.getUTCDate() === from.getUTCDate() ? to.getTime() : to.setUTCDate(0);
}

export const DirectMapper: Mapper = (date, count, unit) => {
  if (unit === 'DAY' || unit === 'WEEK') return date + days(unit === 'DAY' ? count : 7 * count);
  if (unit === 'MONTH' || unit === 'YEAR') return addMonths(date, unit === 'MONTH' ? count : 12 * count);
  complain('DirectMapper', unit);
  return date;
};

const sandboxMinutes = new Map(Object.entries({ WEEK: 3, MONTH: 5, YEAR: 60 }));
/** The store's test accounts live faster. */
export const SandboxMapper: Mapper = (date, count, unit) => {
  if (!sandboxMinutes.has(unit)) complain('SandboxMapper', unit);
  return date + minutes(count * (sandboxMinutes.get(unit) ?? 3));
};

export function mapperFor(isDevelopment: boolean): Mapper {
  logger('CompositeMapper', Category.PAYMENTS).debug(
    `CompositeMapper uses ${isDevelopment ? 'SandboxMapper' : 'DirectMapper'} as current.`,
  );
  return isDevelopment ? SandboxMapper : DirectMapper;
}

/** Nothing where period or date are unknown: such a subscription is the server's to judge. */
export function subscriptionExpiration(
  period: StoreKitProduct['subscriptionPeriod'],
  transactionDate: number,
  map: Mapper,
): number | undefined {
  const end = period && map(Date.UTC(2001, 0, 1) + transactionDate * 1000, period.numberOfUnits, period.unit);
  return Number.isFinite(end) ? end : undefined;
}
