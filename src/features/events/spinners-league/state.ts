import { afterReels } from '../../../machine/api.ts';
import { event, topic } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live, liveBy } from '../../../runtime/live.ts';
import type { SourceFor } from '../../../runtime/signal.ts';
import { updated } from '../../../runtime/turns.ts';
import { buildActiveRunModel, mergeRuns, type SpinnersLeagueActiveRunModel } from './model.ts';
import { SpinnersLeagueRunUpdated, SpinnersLeagueServer } from './server.ts';

export const activeRun = live(
  {
    async ask(host: Host): Promise<SpinnersLeagueActiveRunModel | undefined> {
      const { run } = await host.ask(SpinnersLeagueServer.activeRun);
      return run && buildActiveRunModel(run);
    },
  },
  {
    freshUntil: (run) => run?.finishTime ?? Infinity,
    movedBySpins: true,
    merge: mergeRuns,
    follow: (now, session) => session.on(SpinnersLeagueRunUpdated, (run) => now.set(buildActiveRunModel(run))),
  },
);
const renewMs = 30_000;
/** Others go on meanwhile. */
export const leagueBoard = liveBy(SpinnersLeagueServer.board, { freshUntil: () => clock.now() + renewMs });

/** It follows when the reels have stopped. */
export const shownRun = afterReels(activeRun, undefined);

/** Between the league's own parts. */
export const LeagueInternal = topic('GB.SpinnersLeagueInternal', {
  featureStarted: event('FeatureStarted'),
  machineLoaded: event('MachineLoaded'),
  lobbyLoaded: event('LobbyLoaded'),
});
const lobbyComes: SourceFor<void, Host> = {
  add(listener, host) {
    const ends = [LeagueInternal.featureStarted, LeagueInternal.machineLoaded].map((event) => event.add(listener, host));
    return { dispose: () => ends.forEach((end) => end.dispose()) };
  },
};
/** `await host.get(lobbyLoaded)(host)` waits until the player is back in the lobby. */
export const lobbyLoaded = perSession((session) => updated(session, lobbyComes, LeagueInternal.lobbyLoaded));
