/** A hike past signposts: its stations from left to right, and which of them are seen. */

import { clamp } from '../../runtime/numbers.ts';

/** Station 0 is the camp from which it begins. */
export const itemCount = 17;
/** Around the player's station one more is seen whole on either side, and nothing of the next. */
const itemWidth = (isUpright: boolean) => (isUpright ? 190 : 300);
export const trailWidth = (isUpright: boolean): number => itemCount * itemWidth(isUpright) + 80;
/** The middle of a station, from the beginning of a trail of this width. */
export const xOfItem = (item: number, trail: number): number => 40 + ((trail - 80) / itemCount) * (item + 0.5);

/** Upright, the trail winds up and down: one bend takes so many stations. */
export const bend = { items: 4, width: 4 * itemWidth(true), high: 130 };
/** How far below its middle the trail lies there: it leads over a hill with each table, so that none stands in its way. */
export const trailAt = (item: number): number => -bend.high * Math.cos((item / bend.items) * 2 * Math.PI);

/** At these a coin grab waits, whose prizes stand on a table. */
export const MAP_SUPER_COIN_GRAB_PRIZE_INDEX: ReadonlySet<number> = new Set([4, 8, 12, 16]);
/** At these a wheel, the later the richer. */
export const wheelItems: readonly number[] = [2, 6, 10, 14];

/** What the server adds to the usual choices of this map. */
export const mapFeatures: readonly string[] = ['PATH', 'REPEAT_WIN'];

export const averageBetKey = 'pinecrestAverageBet';
export const wheelType = (wheel: number): string => `PinecrestWheel_${wheel}`;
export const superCoinGrabType = 'PinecrestSuperCoinGrab';
export const bonusTypes: readonly string[] = [...wheelItems.map((_, wheel) => wheelType(wheel)), superCoinGrabType];

interface Buffer {
  readonly left: number;
  readonly right: number;
}
/** How far the middle of a station may lie beyond the edges of the window while something of it is seen. */
const SUPER_COIN_GRAB_ITEM_VISIBILITY_BUFFER: Buffer = { left: 130, right: -130 };
const ITEM_VISIBILITY_BUFFER: Buffer = { left: 90, right: -90 };

export function isItemVisible(item: number, scroll: number, width: number, trail: number): boolean {
  const { left, right } = MAP_SUPER_COIN_GRAB_PRIZE_INDEX.has(item) ? SUPER_COIN_GRAB_ITEM_VISIBILITY_BUFFER : ITEM_VISIBILITY_BUFFER;
  const x = xOfItem(item, trail);
  return scroll - left <= x && x <= scroll + width - right;
}

/** Where the trail stands after it was pushed so far. */
export const scrollTarget = (scroll: number, distance: number, visibleWidth: number, contentWidth: number): number =>
  clamp(scroll - distance, 0, contentWidth - visibleWidth);
