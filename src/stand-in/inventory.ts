import { inCents } from '../runtime/numbers.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { current } from './current-transaction.ts';
import { declareOnce } from './declare-once.ts';
import { usualBet } from './economy.ts';
import { Charged, Granted, raise } from './events.ts';
import { keeps, type Player } from './player.ts';
import { refuse } from './refusal.ts';

/** A reward item, as it goes over the wire. */
export interface Item {
  readonly skuId: string;
  readonly skuData: { readonly amount?: number; readonly subSkuId?: string; readonly [field: string]: unknown };
}

/** `item(SkuId.GEMS, 5)`, `item(SkuId.PACHINKO, { boardId: 3 })` */
export const item = (skuId: string, data: number | Item['skuData'] = {}): Item => ({
  skuId,
  skuData: typeof data === 'number' ? { amount: data } : data,
});

/** Coins that are worth so many usual bets of the player. Prizes are counted in them, so that they grow with the player. */
export const coinsWorthBets = (player: Pick<Player, 'level'>, bets: number): Item => item(SkuId.COINS, Math.round(bets * usualBet(player)));

/** With gems, as most prizes are: `coinsAndGems(player, 20, 15)`. */
export const coinsAndGems = (player: Pick<Player, 'level'>, bets: number, gems = 0): Item[] => [
  coinsWorthBets(player, bets),
  ...(gems > 0 ? [item(SkuId.GEMS, gems)] : []),
];

/** How many the player has of each kind, by SKU id; of a kind with sorts by `skuId/subSkuId`. */
export const inventoryOf = keeps('inventory', (): Record<string, number> => ({}));
const keyOf = (skuId: string, subSkuId?: string) => (subSkuId ? `${skuId}/${subSkuId}` : skuId);

/** Coins, gems or whatever else lies in the inventory. */
export const amountOf = (player: Player, skuId: string, subSkuId?: string): number =>
  skuId === SkuId.COINS ? player.coins : (inventoryOf.peek(player)[keyOf(skuId, subSkuId)] ?? 0);

function move(player: Player, skuId: string, subSkuId: string | undefined, amount: number): void {
  if (skuId === SkuId.COINS) return void (player.coins += amount);
  inventoryOf(player)[keyOf(skuId, subSkuId)] = inCents(amountOf(player, skuId, subSkuId) + amount); // bucks have them
  current.transaction?.book(player.id, keyOf(skuId, subSkuId), amount);
}

function checked(skuId: string, amount: number): number {
  if (!(Number.isFinite(amount) && amount >= 0)) throw new RangeError(`An amount of SKU ${skuId} should be 0 or more, but is ${amount}.`);
  return amount;
}

type Granting = (player: Player, data: Item['skuData']) => void;
const owners = new Map<string, Granting>();

/** The feature that owns a kind says what granting it means: `grants(SkuId.BET_BOOSTER, (player, { percent }) => …)`. */
export function grants(skuId: string, how: Granting): void {
  declareOnce('owner of the SKU', skuId);
  owners.set(skuId, how);
}

/** Gives the items to the player, and hands them back for the answer. What has no owner goes into the inventory. */
export function grant<T extends readonly Item[]>(player: Player, items: T): T {
  for (const one of items) {
    const { skuId, skuData } = one;
    const owner = owners.get(skuId);
    if (owner) owner(player, skuData);
    else if (Array.isArray(skuData['rewards'])) grant(player, skuData['rewards'] as Item[]);
    else move(player, skuId, skuData.subSkuId, checked(skuId, skuData.amount ?? 1));
    raise(player, Granted, one);
  }
  return items;
}

/** The error code with which `charge` refuses. */
export const notEnough = 402;

/** Takes coins, gems or items, or refuses the whole request: `charge(player, SkuId.GEMS, 5)`. */
export function charge(player: Player, skuId: string, amount: number, subSkuId?: string): void {
  const has = amountOf(player, skuId, subSkuId);
  if (has < checked(skuId, amount)) refuse(notEnough, `${has} of SKU ${keyOf(skuId, subSkuId)} cannot pay ${amount}.`);
  move(player, skuId, subSkuId, -amount);
  raise(player, Charged, { skuId, amount });
}

/** Items that may depend on who gets them. */
export type Items = readonly Item[] | ((player: Player) => readonly Item[]);
const bundles = new Map<string, Items>();

/** Items that the client asks for by an id: `bundle('welcome', [item(SkuId.COINS, 50_000)])`. Gives the id. */
export function bundle<Id extends string | number>(id: Id, items: Items): Id {
  declareOnce('bundle', String(id));
  bundles.set(String(id), items);
  return id;
}

export function bundleOf(player: Player, id: string | number): readonly Item[] | undefined {
  const items = bundles.get(String(id));
  return typeof items === 'function' ? items(player) : items;
}

/** What waits for a player: items, or the bundle by which screens show it. That grows with the player. */
export type Held = readonly Item[] | string;
export const itemsIn = (player: Player, held: Held): readonly Item[] => (typeof held === 'string' ? (bundleOf(player, held) ?? []) : held);
