import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { SmashAheadChanged, SmashAheadServer, type SmashAheadState } from './server.ts';

export const log = logger('SmashAhead', Category.FEATURE);

/** The games that wait, and the way to the next one; nothing between two seasons. */
export const smashGames = live<SmashAheadState | undefined>(
  { ask: async (host) => (await host.ask(SmashAheadServer.getState)).state },
  {
    growsWithPlayer: true,
    movedBySpins: true,
    movedByPurchases: true,
    freshUntil: (state) => state?.endsAt ?? Infinity,
    follow: (now, session) => void session.on(SmashAheadChanged, (state) => now.set(state)),
  },
);
