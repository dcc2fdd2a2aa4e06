/*
 * Turns the server's cashback records into a status that the game can ask by type, and decides
 * which panel stands for the player's mix of cashbacks. Records come in through statusFrom, which
 * drops those of unknown type and those of other machines, gives each a club tier and works out
 * one panel type for the rest. Lookups don't fail: a type without a record yields a shared empty
 * cashback, and a list with nothing left yields the shared empty status.
 */
import { byKey, flag, int, list, num, type Of, oneOf, or, reader, text } from '../../runtime/record.ts';

const cashbackType = oneOf('UNKNOWN', 'REGULAR_CASHBACK', 'PAYBACK', 'GOLDEN_BONUS', 'GORILLA');
export type CashbackType = Of<typeof cashbackType>;

export const CashbackRecord = {
  type: cashbackType,
  available: flag,
  duration: num,
  message: text,
  /** Milliseconds from now. */
  expireIn: num,
  /** All of them, where none is named. */
  machines: list(int),
  totalCapacity: num,
  totalCapacityBundleId: text,
  capacitiesTillNow: num,
  balance: num,
  bundleId: text,
  /** -1 where nothing counts them. */
  remainingCashbacks: or(int, -1),
  info: { level: int, balances: byKey(num) },
};

/** By the player's level in the club. */
const regularTypes = ['UNKNOWN', 'BRONZE', 'SILVER', 'GOLD'] as const;
type RegularCashbackType = (typeof regularTypes)[number];

export interface CashbackInfo extends Of<typeof CashbackRecord> {
  readonly regularCashbacktype: RegularCashbackType;
}
/**
 * The club level is an index into regularTypes: 2 gives SILVER. Level 0, a level past 3 and the
 * other cashback types all end as UNKNOWN.
 */
export const cashbackFrom = (record: Of<typeof CashbackRecord>): CashbackInfo => ({
  ...record,
  regularCashbacktype: (record.type === 'REGULAR_CASHBACK' && regularTypes[record.info.level]) || 'UNKNOWN',
});
export const emptyCashback: CashbackInfo = cashbackFrom(reader(CashbackRecord)({}));

/** Those of the first column stand alone, the others beside the regular cashback. The names are the scenes'. */
export type CashbackPanelType =
  | 'UNKNOWN'
  | 'ONLY_REGULAR_CASHBACK'
  | 'ONLY_ACTIVE_PAYBACK'
  | 'ONLY_DISABLED_PAYBACK'
  | 'ONLY_GOLDEN_BONUS'
  | 'REGULAR_CACHBACK_AND_ACTIVE_PAYBACK'
  | 'REGULAR_CACHBACK_AND_DISABLED_PAYBACK'
  | 'REGULAR_CACHBACK_AND_GOLDEN_BONUS';

export class CashbackStatus {
  readonly #byType: ReadonlyMap<CashbackType, CashbackInfo>;
  constructor(
    cashbacks: readonly CashbackInfo[],
    readonly panelType: CashbackPanelType,
  ) {
    this.#byType = new Map(cashbacks.map((one) => [one.type, one]));
  }
  getByType(type: CashbackType): CashbackInfo {
    return this.#byType.get(type) ?? emptyCashback;
  }
}
export const noCashbacks = new CashbackStatus([], 'UNKNOWN');

function panelTypeOf(cashbacks: readonly CashbackInfo[]): CashbackPanelType {
  const find = (type: CashbackType) => cashbacks.find((one) => one.type === type);
  const payback = find('PAYBACK');
  // A golden bonus that is available hides any payback. A payback that is marked available but has
  // 0 milliseconds left counts as disabled, and without a payback record there is no promotion at
  // all.
  const promotion = find('GOLDEN_BONUS')?.available
    ? 'GOLDEN_BONUS'
    : payback && (payback.available && payback.expireIn > 0 ? 'ACTIVE_PAYBACK' : 'DISABLED_PAYBACK');
  if (find('REGULAR_CASHBACK')?.available) return promotion ? `REGULAR_CACHBACK_AND_${promotion}` : 'ONLY_REGULAR_CASHBACK';
  return promotion ? `ONLY_${promotion}` : 'UNKNOWN';
}

/** Machine 0 asks for the player's cashbacks wherever they count. */
export function statusFrom(records: readonly Of<typeof CashbackRecord>[], gameId: number): CashbackStatus {
  // A record for machines [585] is kept for game 585 and for game 0, and dropped for game 7.
  const cashbacks = records
    .filter(({ type, machines }) => type !== 'UNKNOWN' && (gameId === 0 || machines.length === 0 || machines.includes(gameId)))
    .map(cashbackFrom);
  return cashbacks.length > 0 ? new CashbackStatus(cashbacks, panelTypeOf(cashbacks)) : noCashbacks;
}
