import { clock } from '../../../runtime/clock.ts';
import { liveBy } from '../../../runtime/live.ts';
import { ClanChallengeMoved, ClanChallengesInfoServer } from './server.ts';

/** Other members spin, too. */
const freshMs = 30_000;
/** The challenges of a clan. They move on while its members spin. */
export const clanChallenges = liveBy(ClanChallengesInfoServer.challenges, ({ clanId }) => ({
  growsWithPlayer: true,
  movedBySpins: true,
  freshUntil: () => clock.now() + freshMs,
  follow: (now, session) =>
    session.on(ClanChallengeMoved, ({ clanId: id, challengeId, progress }) => {
      if (id !== clanId) return;
      now.change(({ challenges }) => ({
        challenges: challenges.map((one) => (one.challengeId === challengeId ? { ...one, progress } : one)),
      }));
    }),
}));
