import type { Leader } from './server.ts';

export type ScoreboardMode = 'leaders' | 'friends';

export interface LeaderboardUserItem extends Leader {
  readonly id: string;
  /** From 1; 0 stands for a friend who is still to be invited. */
  readonly place: number;
  readonly isMine: boolean;
}

export const buildScoreboardModel = (leaders: readonly Leader[], mode: ScoreboardMode, me: string): LeaderboardUserItem[] =>
  leaders
    .filter(({ isFriend, userId }) => mode === 'leaders' || isFriend || userId === me)
    .sort((a, b) => b.score - a.score)
    .map((leader, i) => ({ ...leader, id: leader.userId, place: i + 1, isMine: leader.userId === me }));

export const friendToInvite: LeaderboardUserItem = {
  id: 'invite',
  userId: '',
  name: '',
  avatar: 'ui/avatar',
  level: 0,
  score: 0,
  place: 0,
  isFriend: false,
  isMine: false,
};

/** Odd, so that one icon stands in the middle. */
export function iconsPerScreen(viewport: number, icon: number, separator: number): number {
  const step = icon + separator;
  const whole = Math.floor(viewport / step);
  return (viewport - whole * step > icon ? whole + 1 : whole) | 1;
}
