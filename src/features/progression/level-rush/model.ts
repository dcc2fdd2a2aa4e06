import type { Challenge, Star } from './server.ts';

/** One stop of the track: a level, perhaps with a star. */
export interface ViewLevel {
  readonly id: number;
  readonly star: Star | undefined;
}

/** From the level on which the player has begun to their goal. */
export const viewLevelsOf = ({ startLevel, goalLevel, stars }: Challenge): ViewLevel[] =>
  Array.from({ length: goalLevel - startLevel + 1 }, (_, i) => ({
    id: startLevel + i,
    star: stars.find(({ level }) => level === startLevel + i),
  }));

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
