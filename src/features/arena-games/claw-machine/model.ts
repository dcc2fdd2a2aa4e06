import { Category, logger } from '../../../runtime/log.ts';
import type { ClawItem, Level, Machine } from './server.ts';

export const log = logger('SkuMachine', Category.FEATURE);

export const currentLevel = ({ levels, currentLevelId }: Pick<Machine, 'levels' | 'currentLevelId'>): Level | undefined =>
  levels.find(({ id }) => id === currentLevelId);
export const finalLevel = ({ levels, finalLevelId }: Pick<Machine, 'levels' | 'finalLevelId'>): Level | undefined =>
  levels.find(({ id }) => id === finalLevelId);

export const isCompleted = (items: readonly Pick<ClawItem, 'type' | 'status'>[]): boolean =>
  items.some(({ type, status }) => type === 'JACKPOT' && status === 'REWARDED');

export type LevelState = 'PENDING' | 'IN_PROGRESS' | 'COMPLETED';
export function levelState(machine: Machine, { index }: Level, items: Parameters<typeof isCompleted>[0] = []): LevelState {
  const now = currentLevel(machine)?.index ?? Infinity;
  return index < now || isCompleted(items) ? 'COMPLETED' : index === now ? 'IN_PROGRESS' : 'PENDING';
}

/** Toys that can be shown: one that pays nothing is a mistake of the server. */
export function isToy({ id, skuUnits }: ClawItem): boolean {
  const reason = !id ? 'Item model is empty' : skuUnits.length === 0 ? 'Item has no rewards' : undefined;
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
