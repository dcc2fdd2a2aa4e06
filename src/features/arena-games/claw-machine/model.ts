import { Category, logger } from '../../../runtime/log.ts';
import type { ClawItem, Level, Machine } from './server.ts';

export const log = logger('SkuMachine', Category.FEATURE);

type Known = Pick<Machine, 'levels' | 'currentLevel' | 'finalLevel'>;
/** In their order. Where the server names only the current level and the last one, these are all. */
export function levelsOf({ levels, currentLevel, finalLevel }: Known): Level[] {
  const all = [...levels, currentLevel, finalLevel].flatMap((level) => level ?? []);
  return [...new Map(all.map((level) => [level.id, level])).values()].sort((a, b) => a.index - b.index);
}

export const inCase = (item: { readonly type: ClawItem['type'] | 'OTHER' }): item is ClawItem => item.type !== 'OTHER';

export const isCompleted = (items: readonly Pick<ClawItem, 'type' | 'status'>[]): boolean =>
  items.some(({ type, status }) => type === 'JACKPOT' && status === 'REWARDED');

type LevelState = 'PENDING' | 'IN_PROGRESS' | 'COMPLETED';
export function levelState(machine: Machine, { index }: Level, items: Parameters<typeof isCompleted>[0] = []): LevelState {
  const now = machine.currentLevel?.index ?? Infinity;
  return index < now || isCompleted(items) ? 'COMPLETED' : index === now ? 'IN_PROGRESS' : 'PENDING';
}

/** Toys that can be shown: one that pays nothing is a mistake of the server. */
export function isToy({ id, skuUnits }: ClawItem): boolean {
  const reason = !id
    ? 'Item model is empty'
    : skuUnits.length === 0 || skuUnits.some(({ skuId }) => !skuId)
      ? 'Item has no rewards'
      : undefined;
  if (reason) log.warn(`Unable to build machine toy view model: ${reason}`);
  return reason === undefined;
}

export interface PaytableRow {
  readonly type: ClawItem['type'];
  readonly skuUnits: ClawItem['skuUnits'];
  /** Toys that pay this, and those of them that are still in the machine. */
  readonly toys: readonly string[];
  readonly left: readonly string[];
}
const order: readonly ClawItem['type'][] = ['JACKPOT', 'REGULAR_TOP_PRIZE', 'REGULAR'];

/** What the toys of a level pay, the best first. Those that pay the same share a row. */
export function paytable(items: readonly ClawItem[], rewarded: readonly string[]): PaytableRow[] {
  const rows = new Map<string, ClawItem[]>();
  for (const item of items) {
    const key = JSON.stringify([item.type, item.skuUnits]);
    rows.set(key, [...(rows.get(key) ?? []), item]);
  }
  const isLeft = ({ id, status }: ClawItem) => status !== 'REWARDED' && !rewarded.includes(id);
  return [...rows.values()]
    .map((toys) => ({
      type: toys[0]!.type,
      skuUnits: toys[0]!.skuUnits,
      toys: toys.map(({ id }) => id),
      left: toys.filter(isLeft).map(({ id }) => id),
    }))
    .sort((a, b) => order.indexOf(a.type) - order.indexOf(b.type));
}
/** The row of a toy, or -1. */
export const rowOf = (rows: readonly PaytableRow[], toy: string): number => rows.findIndex(({ toys }) => toys.includes(toy));
