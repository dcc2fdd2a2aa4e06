import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { sum } from '../../../runtime/numbers.ts';
import { int, list, maybe, nameIn, num, type Of, reader, text } from '../../../runtime/record.ts';
import { getTodayReceivers } from '../../../store/requests/api.ts';
import { type CouponGroup, couponGroups, type CouponType, couponTypes } from './coupons.ts';

/** How many gifts the player has sent and collected today, as the server tells it. */
export const CouponStatsResponse = {
  millisToReset: num,
  dailyStats: maybe(
    list({
      groupId: nameIn(couponGroups),
      sendLimit: int,
      collectLimit: int,
      types: list({ typeId: nameIn(couponTypes), sent: int, collected: int, receivers: list(text) }),
    }),
  ),
};
export type CouponStatsResponse = Of<typeof CouponStatsResponse>;

interface CouponTypeStats {
  readonly typeId: CouponType;
  readonly sent: number;
  readonly collected: number;
  /** Friends who have got this today. */
  readonly receivers: ReadonlySet<string>;
}
interface CouponGroupStats {
  readonly groupId: CouponGroup;
  readonly sendLimit: number;
  readonly collectLimit: number;
  readonly types: readonly CouponTypeStats[];
}
export interface CouponStatsModel {
  /** When the day's counters begin anew. */
  readonly resetAt: number;
  readonly groups: readonly CouponGroupStats[];
}
const EMPTY_STATS: CouponStatsModel = { resetAt: 0, groups: [] };

export function buildCouponStats({ millisToReset, dailyStats }: CouponStatsResponse): CouponStatsModel {
  if (!dailyStats) return EMPTY_STATS;
  const groups = dailyStats.map((group) => ({
    ...group,
    types: group.types.map((type) => ({ ...type, receivers: new Set(type.receivers) })),
  }));
  return { resetAt: clock.now() + millisToReset, groups };
}

const groupOf = ({ groups }: CouponStatsModel, type: CouponType) => groups.find(({ types }) => types.some(({ typeId }) => typeId === type));
const total = (group: CouponGroupStats, what: 'sent' | 'collected') => sum(group.types.map((type) => type[what]));
const left = (limit: number, used: number) => Math.max(0, limit - used);

/** How many gifts of the type's group the player may still collect today. */
export function getGroupCollectingAllowance(stats: CouponStatsModel, type: CouponType): number {
  const group = groupOf(stats, type);
  return group ? left(group.collectLimit, total(group, 'collected')) : 0;
}
export const getSendLimit = (stats: CouponStatsModel, type: CouponType): number => groupOf(stats, type)?.sendLimit ?? 0;
/** How many of the type's group the player has sent today. */
export function getSentStatus(stats: CouponStatsModel, type: CouponType): number {
  const group = groupOf(stats, type);
  return group ? total(group, 'sent') : 0;
}
export const getSendingAllowance = (stats: CouponStatsModel, type: CouponType): number =>
  left(getSendLimit(stats, type), getSentStatus(stats, type));
export const receiversOf = (stats: CouponStatsModel, type: CouponType): ReadonlySet<string> =>
  groupOf(stats, type)?.types.find(({ typeId }) => typeId === type)?.receivers ?? new Set();

const read = reader(CouponStatsResponse);

const getCouponStats = async (session: Host): Promise<CouponStatsModel> =>
  buildCouponStats(read(await getTodayReceivers(session), 'user/getUserStats.do'));

const couponStats = live({ ask: getCouponStats }, { movedByPurchases: true, freshUntil: ({ resetAt }) => resetAt });

/** As they were last told. With `force` they are asked for anew; it then fails without an answer, and what was known stays. */
export function getStatsModel(host: Host, force = false): Promise<CouponStatsModel> {
  const stats = host.get(couponStats);
  return host.wait(force ? stats.refreshOrFail() : stats.ready());
}

/** For whoever has them from another answer, which spares a request. */
export function injectStatsModel(host: Host, model: CouponStatsModel): void {
  if (model !== EMPTY_STATS) host.get(couponStats).set(model);
}
