import type { ListNode } from '../../../engine/input/list.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import type { LevelBarInfo } from './model.ts';
import { LevelBarSettings } from './settings.ts';

const log = logger('LevelBarArena', Category.FEATURE);

/** Levels by which the table stops before the one that it goes to. */
const [scrollShift, largeScrollShift] = [1, 3];
/** A super level that is nearer than this is seen without scrolling to it. */
const superLevelDistance = 3;
const [subscriptionWaits, subscriptionWaitMs] = [20, 100];
const [itemDelayMs, scrollMs] = [90, 700];

/** A level on the table, as soon as it has a view. */
export interface LevelView {
  appear(delayMs: number): void;
}

function visibleRows(table: ListNode): number[] {
  const [start, end] = [table.scroll, table.scroll + table.view];
  return range(table.count).filter((i) => {
    const [from, to] = table.spanOf(i) ?? [Infinity, 0];
    return from < end - 1 && to > start + 1;
  });
}

/** The row to which the table scrolls to show another one, or nothing where that one is well in sight. */
export function scrollTarget(index: number, visible: readonly number[]): number | undefined {
  const [first = -1, far] = [visible[0], (visible.at(-1) ?? -1) - scrollShift];
  if (first <= index && index <= far - scrollShift) return undefined;
  return Math.max(0, index - (index - first < far - index ? scrollShift : largeScrollShift));
}

function isMeasured(table: ListNode): boolean {
  const [start, end] = table.spanOf(0) ?? [0, 0];
  return end > start;
}
const startOf = (table: ListNode, row: number) => Math.min(table.spanOf(Math.max(0, row))?.[0] ?? 0, table.end);
async function glide(host: Host, table: ListNode, row: number): Promise<void> {
  table.scrollTo(startOf(table, row));
  await host.delay(scrollMs);
}
export function scrollToLevel(table: ListNode, row: number): void {
  const target = scrollTarget(row, visibleRows(table));
  if (target !== undefined) table.scrollTo(startOf(table, target));
}

/** Where the table rests: with the level before the player's at its start. */
export function showPreviousLevel(table: ListNode, { level, levels }: LevelBarInfo): void {
  table.scroll = startOf(
    table,
    levels.findIndex((one) => one.level === level - 1),
  );
}

export function shouldSkipScrollToSuperLevel(isShown: boolean, level: number, superLevel: number | undefined): boolean {
  return isShown || superLevel === undefined || superLevel - level < superLevelDistance;
}

/**
 * Lets the levels in sight appear one after the other. The first time it looks ahead to the next super level before
 * that; a player who leaves meanwhile sees it again the next time.
 */
export async function entrance(
  host: Host,
  table: ListNode,
  info: LevelBarInfo,
  views: ReadonlyMap<number, LevelView>,
  showScrollAnimation = true,
): Promise<void> {
  const { level, levels } = info;
  const settings = host.get(LevelBarSettings);
  const rowOf = (wanted: number) => levels.findIndex((one) => one.level === wanted);
  const previous = rowOf(level - 1);
  const superLevel = levels.find((one) => one.level > level && one.type === 'SUPER')?.level;
  const isNear = !showScrollAnimation || shouldSkipScrollToSuperLevel(settings.isEntranceAnimationShown, level, superLevel);
  while (!isMeasured(table)) await host.delay(subscriptionWaitMs / 4);
  if (isNear) showPreviousLevel(table, info);
  else await glide(host, table, rowOf(superLevel!) - scrollShift);

  const visibleLevels = () => visibleRows(table).map((row) => levels[row]!.level);
  for (let waits = 0; !visibleLevels().every((one) => views.has(one)); waits++) {
    if (waits === subscriptionWaits) {
      log.warn('LevelBarArenaV2AnimationPresenter: ensureEveryModelSubscribed timeout reached.');
      break;
    }
    await host.delay(subscriptionWaitMs);
  }
  const visible = visibleLevels();
  visible.forEach((one, i) => views.get(one)?.appear(i * itemDelayMs));
  await host.delay(visible.length * itemDelayMs + scrollMs);
  settings.isEntranceAnimationShown = true;
  for (const view of views.values()) view.appear(0);
  if (!isNear) await glide(host, table, previous);
}
