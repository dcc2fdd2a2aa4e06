import { interrupt } from '../../../framework/screen/interrupt.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { LevelUp } from '../level-up/api.ts';
import { openArena } from './arena.ts';
import { ChallengeSucceed, showFailed } from './ending.ts';
import { MilestoneReached } from './milestone-reached.ts';
import type { LevelRushRallyChallenge, Runs } from './server.ts';
import { rally, shownRally } from './state.ts';

/** The last run whose end the player has seen. */
const RallySettings = saved({ LastSeenLevelRushRallyEnd: text });

/** Whoever has quit comes back only for a board that still waits. */
const hasEnd = ({ status, bonusId }: LevelRushRallyChallenge): boolean => status !== 'QUIT' || bonusId !== '';

/** An end is shown once; one whose board still waits is shown again. */
function unseenEnd(host: Host, { completed }: Runs): LevelRushRallyChallenge | undefined {
  if (!completed || !hasEnd(completed)) return undefined;
  const isSeen = host.get(RallySettings).LastSeenLevelRushRallyEnd === completed.challengeId;
  return isSeen && !completed.bonusId ? undefined : completed;
}

async function showEnd(host: Host, run: LevelRushRallyChallenge): Promise<void> {
  host.get(RallySettings).LastSeenLevelRushRallyEnd = run.challengeId;
  if (run.status === 'FAILED') await showFailed(host, run);
  else await host.show(ChallengeSucceed, run);
}

async function visit(host: Host): Promise<void> {
  const runs = await host.ask(rally);
  const ended = runs.current ? undefined : unseenEnd(host, runs);
  if (ended) await showEnd(host, ended);
  else if (runs.current?.status !== 'REACHED') await openArena(host);
  else if ((await host.show(MilestoneReached, runs.current)) === 'KEEP_SPINNING') await openArena(host);
}
/**
 * Whatever the race is at: a podium to decide about, its end, or the track. What the player decides changes the race, and with it
 * the views from which they may have come.
 */
export const openRally = sessionVisit(visit);

/** A podium and an end call for the player, after all that the new level brings. */
export function followMoments(host: Host): void {
  const moment = ({ current, completed }: Runs) => {
    const run = current ?? completed;
    return run && run.status !== 'RUNNING' && hasEnd(run) ? `${run.challengeId} ${run.status} ${run.heldPodium}` : '';
  };
  const shown = host.get(shownRally);
  mapped(shown, moment).watch(host, (what) => {
    if (!what) return;
    host.start(async (me) => {
      await me.ask(LevelUp.waitForLevelUp);
      await interrupt(me, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (one) => {
        const isStillDue = moment(shown.value) === what && (shown.value.current || unseenEnd(one, shown.value));
        if (isStillDue) await visit(one); // not `openRally`: the track that has just closed for this may still be ending
      });
    });
  });
}
