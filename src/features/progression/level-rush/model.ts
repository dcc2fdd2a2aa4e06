import type { Challenge, Star } from './server.ts';
import { page } from './theme.ts';

/** One stop of the track: a level, perhaps with a star. */
export interface ViewLevel {
  readonly id: number;
  readonly star: Star | undefined;
}

/** From the level on which the player has begun to their goal. On a long way, some levels without a star are left out. */
export function viewLevelsOf({ startLevel, goalLevel, stars }: Challenge): ViewLevel[] {
  const levels = Array.from({ length: goalLevel - startLevel + 1 }, (_, i) => ({
    id: startLevel + i,
    star: stars.find(({ level }) => level === startLevel + i),
  }));
  const plain = levels.filter(({ id, star }) => !star && id !== startLevel && id !== goalLevel);
  const share = Math.max(0, levels.length - 2 * page.levels) / plain.length;
  const leftOut = new Set(plain.filter((_, i) => Math.floor((i + 1) * share) > Math.floor(i * share)));
  return levels.filter((level) => !leftOut.has(level));
}

export const waitingStars = ({ stars }: Challenge): Star[] => stars.filter(({ status }) => status === 'REACHED');
export const isOver = ({ stars }: Challenge): boolean => stars.every(({ status }) => status === 'COLLECTED');

const order = ['AHEAD', 'REACHED', 'COLLECTED'];
/** Stars only move on, so an answer that comes late takes none back. */
export function advanced(older: Challenge | undefined, newer: Challenge | undefined): Challenge | undefined {
  if (!older || older.challengeId !== newer?.challengeId) return newer;
  const stars = newer.stars.map((star) => {
    const known = older.stars.find(({ level }) => level === star.level);
    return known && order.indexOf(known.status) > order.indexOf(star.status) ? known : star;
  });
  return { ...newer, stars };
}
