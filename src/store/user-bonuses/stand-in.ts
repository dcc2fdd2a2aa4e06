import { clock } from '../../runtime/clock.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import { raise, serverEvent } from '../../stand-in/events.ts';
import { grant } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { getCoinsAmount, type Sku } from '../rewards/sku.ts';
import { type UserBonus, UserBonusServer } from './server.ts';

export interface HeldBonus {
  readonly bonusId: string;
  readonly bonusType: BonusType;
  readonly items: readonly Sku[];
  readonly bonusInfo?: unknown;
  readonly endsAt?: number | undefined;
}
const bonusesOf = keeps('userBonuses', () => ({ count: 0, held: [] as HeldBonus[] }));

export const BonusCollected = serverEvent<HeldBonus>();

export const heldBonuses = (player: Player, type: BonusType): HeldBonus[] =>
  bonusesOf(player).held.filter(({ bonusType }) => bonusType === type);

/** Keeps items until the client collects them by the id that this gives. */
export function holdBonus(player: Player, bonusType: BonusType, items: readonly Sku[], bonusInfo?: unknown, endsAt?: number): string {
  const bonuses = bonusesOf(player);
  const bonusId = `${player.id}-${++bonuses.count}`;
  bonuses.held.push({ bonusId, bonusType, items, bonusInfo, endsAt });
  return bonusId;
}

const isOver = ({ endsAt = Infinity }: HeldBonus) => clock.now() >= endsAt;
const sent = ({ bonusId, bonusType, items, bonusInfo, endsAt }: HeldBonus, result = ''): Sent<UserBonus> => ({
  bonusId,
  bonusType,
  coins: getCoinsAmount(items),
  skuUnitResults: items.map((skuUnit) => ({ skuUnit, rewardResult: { statusCode: 0, result } })),
  bonusInfo,
  ...(endsAt && { endsIn: endsAt - clock.now() }),
});

function collect(player: Player, id: string): Sent<UserBonus> | undefined {
  const bonuses = bonusesOf(player);
  const bonus = bonuses.held.find(({ bonusId }) => bonusId === id);
  if (!bonus || isOver(bonus)) return undefined;
  bonuses.held = bonuses.held.filter((other) => other !== bonus);
  grant(player, bonus.items);
  raise(player, BonusCollected, bonus);
  return sent(bonus, String(player.coins));
}

/** Pays what the player has not collected when its event ends. */
export const settleBonus = (player: Player, bonusId: string): void => void collect(player, bonusId);

export const userBonusStandIn = standIn(UserBonusServer, {
  list: (player) => ({ bonuses: bonusesOf(player).held.map((bonus) => sent(bonus)) }),
  collect: (player, { bonusId }) => collect(player, bonusId) ?? refuse(404, `No bonus ${bonusId} is held.`),
  batchCollect: (player, { bonusIds }) => ({ bonuses: bonusIds.flatMap((id) => collect(player, id) ?? []) }),
});
