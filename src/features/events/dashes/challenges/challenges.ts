import { afterReels } from '../../../../machine/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import type { Ask, Host } from '../../../../runtime/host.ts';
import { live, untold, updating } from '../../../../runtime/live.ts';
import { orNothing } from '../../../../runtime/server.ts';
import { RegularChallenges, type SuperChallenges } from '../api.ts';
import { DashesChanged, DashesServer } from '../server.ts';
import { type Challenges, challengesFrom } from './model.ts';

/** Tells others when it begins and when it is over, so that they don't show half of it. */
export const announced = <A, R>(told: typeof RegularChallenges | typeof SuperChallenges, work: Ask<A, R>): Ask<A, R> => ({
  async ask(host, args) {
    host.publish(told.updateStarted);
    try {
      return await work.ask(host, args);
    } finally {
      host.publish(told.updateFinished);
    }
  },
});

/** The missions of today. Nothing while there are none, or none that make sense. */
export const challenges = live<Challenges | undefined>(
  announced(RegularChallenges, {
    async ask(host) {
      const state = await host.ask(orNothing(DashesServer.regularChallenges));
      return state && challengesFrom(state);
    },
  }),
  {
    // Everybody asks when the day changes: a server that has no new missions yet has them a little later.
    freshUntil: (now) => now?.endsAt ?? clock.now() + 60_000,
    follow: (now, session) => void session.on(DashesChanged, () => now.renew()),
  },
);
/** What the player sees of them while the reels turn is what was before the spin. */
export const shownChallenges = afterReels<Challenges | undefined>(challenges, undefined);

const start = announced(
  RegularChallenges,
  updating(challenges, DashesServer.start, (state) => (state ? challengesFrom(state) : untold)),
);

/** Those that are ready begin by themselves: the player's next spin counts. */
export async function startReadyChallenges(host: Host): Promise<Challenges | undefined> {
  const now = await host.ask(challenges);
  const ready = [...(now?.regular.challenges ?? []), ...(now?.power.challenges ?? [])].filter(({ status }) => status === 'READY_TO_START');
  if (ready.length === 0) return now;
  await host.ask(start, { challengeIds: ready.map(({ id }) => id) });
  return host.get(challenges).value;
}
