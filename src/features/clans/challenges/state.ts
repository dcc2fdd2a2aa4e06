import { liveBy } from '../../../runtime/live.ts';
import { ClanChallengeMoved, ClanChallengesInfoServer } from './server.ts';

/** The challenges of a clan. They move on while its members spin. */
export const clanChallenges = liveBy(ClanChallengesInfoServer.challenges, ({ clanId }) => ({
  follow: (now, session) =>
    session.on(ClanChallengeMoved, ({ clanId: id, challengeId, progress }) => {
      if (id !== clanId || !now.isKnown) return;
      now.set({ challenges: now.value.challenges.map((one) => (one.challengeId === challengeId ? { ...one, progress } : one)) });
    }),
}));
