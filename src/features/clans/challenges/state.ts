import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { liveBy } from '../../../runtime/live.ts';
import { asMember } from '../clans/api.ts';
import { ClanChallengeMoved, ClanChallengesInfoServer } from './server.ts';

/** Other members spin, too. */
const freshMs = 30_000;
const forMembers = {
  ask: async (host: Host, { clanId }: { readonly clanId: string }) =>
    (await asMember(host, () => host.ask(ClanChallengesInfoServer.challenges, { clanId }), clanId)) ?? { challenges: [] },
};
/** The challenges of the player's clan, and none of any other. They move on while its members spin. */
export const clanChallenges = liveBy(forMembers, ({ clanId }) => ({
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
