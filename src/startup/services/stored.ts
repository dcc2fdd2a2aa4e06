/** What is drawn by chance once, and then stays with the device. */

import { newId } from '../../runtime/base/bytes.ts';

export const newGuid = (): string => newId().toLowerCase();

export function storedOnce(key: string, make: () => string): string {
  const value = localStorage.getItem(key) || make();
  localStorage.setItem(key, value);
  return value;
}

/** The device's place among all others: when a share of them grows, nobody drops out of it. What reads as 0 is drawn anew. */
export function storedRoll(key: string, draw: () => number): number {
  const roll = Number(localStorage.getItem(key)) || draw() || Number.MIN_VALUE;
  localStorage.setItem(key, String(roll));
  return roll;
}

/** Whether the device belongs to a share of all by its id, in percent. */
export function isEnabledByPercentage(percentage: number): boolean {
  const place = Number.parseInt(app_vars.guid?.slice(-2) ?? '', 16);
  return percentage > 0 && Math.round((place * 100) / 255) <= percentage;
}
