import { getCashbackStatus } from '../../../offers/cashback/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { sum } from '../../../runtime/numbers.ts';
import { int } from '../../../runtime/record.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { getBonusInfo, rewardsOf, type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { getTabCashbackIcon } from './assets.ts';

/** The cashbacks that wait for the player, as one. */
export interface ClubV2CashbackData {
  readonly amount: number;
  readonly icon: string;
  /** Of the one that goes first. */
  readonly expirationTs: number;
  /** Only of a single one. */
  readonly level?: number | undefined;
}

export async function getCashbackBonuses(host: Host, isFresh: boolean): Promise<UserBonus[]> {
  const bonuses = host.get(userBonuses);
  if (isFresh) await host.attempt(bonuses.refresh());
  return bonuses.getBonuses('CASHBACK');
}

const expiryOf = ({ endsIn = Infinity }: UserBonus) => endsIn;
const levelOf = (bonus: UserBonus | undefined) => (bonus && getBonusInfo(bonus, { level: int })?.level) || undefined;

export function summaryOf(bonuses: readonly UserBonus[]) {
  const [first, second] = bonuses.toSorted((a, b) => (expiryOf(a) < expiryOf(b) ? -1 : 1));
  const level = levelOf(first) ?? 1;
  return {
    amount: sum(bonuses.map((bonus) => getCoinsAmount(rewardsOf(bonus)))),
    expirationTs: first ? expiryOf(first) : 0,
    iconOf: [level, levelOf(second)] as const,
    level: bonuses.length === 1 ? level : undefined,
  };
}

export async function cashbackDataOf(host: Host, bonuses: readonly UserBonus[]): Promise<ClubV2CashbackData> {
  const { iconOf, ...data } = summaryOf(bonuses);
  return { ...data, icon: await getTabCashbackIcon(host, ...iconOf) };
}

/** What members have coming for today's play. */
export async function tomorrowCashbackOf(host: Host, level: number): Promise<{ balance: number; icon: string }> {
  const { info } = (await getCashbackStatus(host, 0)).getByType('REGULAR_CASHBACK');
  return { balance: info.balances['glim_club_v2'] ?? 0, icon: await getTabCashbackIcon(host, level) };
}
