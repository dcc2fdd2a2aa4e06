import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { buildState, type SocialStreakState } from './model.ts';
import { SocialStreakServer } from './server.ts';

export const log = logger('SocialStreak', Category.FEATURE);

const ask = async (session: Host): Promise<SocialStreakState> => buildState(await session.ask(SocialStreakServer.state));
export const socialStreak = live({ path: SocialStreakServer.state.path, ask }, { growsWithPlayer: true });

/** The newest state. Of two answers the one that was asked for later counts. */
export const loadStreak = (host: Host): Promise<SocialStreakState> => host.wait(host.get(socialStreak).refreshOrFail());
/** The same, or nothing when the server doesn't tell. */
export const refreshStreak = (host: Host): Promise<SocialStreakState | undefined> => host.attempt(loadStreak(host));

/** While the player looks at their streaks, nobody needs to tell them of these. */
export const isArenaOpen = perSession(() => new Observable(false));
