import { clock } from '../../runtime/clock.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import { raise, serverEvent } from '../../stand-in/events.ts';
import { grant, type Held, itemsIn } from '../../stand-in/inventory.ts';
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
type Kept = Omit<HeldBonus, 'items'> & { readonly items: readonly Sku[] | string };
const bonusesOf = keeps('userBonuses', () => ({ count: 0, held: [] as Kept[] }));
const bonusFor = (player: Player, kept: Kept): HeldBonus => ({ ...kept, items: itemsIn(player, kept.items as Held) });

export const BonusCollected = serverEvent<HeldBonus>();
/** The player asks what waits for them. What has become due since joins it first. */
export const BonusesAsked = serverEvent();

export const heldBonuses = (player: Player, type: BonusType): HeldBonus[] =>
  bonusesOf(player).held.flatMap((kept) => (kept.bonusType === type ? bonusFor(player, kept) : []));

/** Keeps items, or a bundle of them, until the client collects them by the id that this gives. */
export function holdBonus(player: Player, bonusType: BonusType, items: Kept['items'], bonusInfo?: unknown, endsAt?: number): string {
  const bonuses = bonusesOf(player);
  const bonusId = `${player.id}-${++bonuses.count}`;
  bonuses.held.push({ bonusId, bonusType, items, bonusInfo, endsAt });
  return bonusId;
}

/** What nobody has collected in time waits in the inbox, so that the player hears of it. Gives its id, if there was anything. */
export const holdUncollected = (player: Player, items: readonly Sku[], bonusInfo?: unknown): string | undefined =>
  items.length > 0 ? holdBonus(player, 'PROMOTION', items, bonusInfo) : undefined;

const isOver = ({ endsAt = Infinity }: Kept) => clock.now() >= endsAt;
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
  const kept = bonuses.held.find(({ bonusId }) => bonusId === id);
  if (!kept || isOver(kept)) return undefined;
  bonuses.held = bonuses.held.filter((other) => other !== kept);
  const bonus = bonusFor(player, kept);
  grant(player, bonus.items);
  raise(player, BonusCollected, bonus);
  return sent(bonus, String(player.coins));
}

/** Pays what the player has not collected when its event ends. */
export const settleBonus = (player: Player, bonusId: string): void => void collect(player, bonusId);

export const userBonusStandIn = standIn(UserBonusServer, {
  list(player) {
    raise(player, BonusesAsked, undefined);
    return { bonuses: bonusesOf(player).held.map((kept) => sent(bonusFor(player, kept))) };
  },
  collect: (player, { bonusId }) => collect(player, bonusId) ?? refuse(404, `No bonus ${bonusId} is held.`),
  batchCollect: (player, { bonusIds }) => ({ bonuses: bonusIds.flatMap((id) => collect(player, id) ?? []) }),
});
