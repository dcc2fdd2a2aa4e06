import { flag, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Card = {
  /** Of today. */
  status: { playerSent: flag, partnerSent: flag },
  index: int,
  streakId: must(text),
  streakDays: int,
  partner: { name: text, avatarUrl: text },
  /** Each saves the streak on a day that somebody has missed. `applied`: one has just done so. */
  shields: { amount: int, applied: flag },
  /** From then on the player may remind the partner, once a day. */
  poke: { appearTimeMs: num, applied: flag },
};
export type SocialStreakCardDto = Of<typeof Card>;

/** Within the present level. */
const Milestone = { target: num, rewards: list(Sku) };
/** One that has been reached and not been shown yet. */
const Restored = { ...Milestone, rewardId: text, level: int };

const State = {
  progress: { level: int, current: num, target: num },
  milestones: list(Milestone),
  character: { state: text },
  restoring: maybe({ milestones: list(Restored) }),
  promoDayEndMs: num,
  cards: list(Card),
};
export type SocialStreakDto = Of<typeof State>;
export type RestoredMilestone = Of<typeof Restored>;

const ofStreak = { streakId: must(text) };
/** Neither does more when it arrives twice. */
const again = { isRepeatable: true } as const;
export const SocialStreakServer = server('stage_data:social_streak_service_path', {
  state: get('state', {}, State),
  sendGift: post('gift', ofStreak, {}, again),
  poke: post('poke', ofStreak, {}, again),
});

export const StreakNotification = message('social-streak.notification', { notificationType: text });
export const ArenaUpdate = message('social-streak.arena-update', {});
