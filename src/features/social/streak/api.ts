import { request, topic } from '../../../runtime/bus.ts';

/** By this name partners are found and invited. */
export const streakFeatureName = 'SocialStreak';

/** Friends who send each other a gift every day. */
export const SocialStreak = topic('GB.SocialStreak', {
  /** Answers when the player has closed it. */
  openArena: request('OpenSocialStreak'),
});
