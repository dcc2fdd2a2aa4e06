import { afterReels } from '../../../machine/api.ts';
import { at } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live, untold, updating } from '../../../runtime/live.ts';
import { mapped, Observable, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { watchLevel } from '../../../runtime/wallet.ts';
import { GiftUserBonuses } from '../../../store/user-bonuses/api.ts';
import { LevelRushRallyServer, RallyMoved, type Runs } from './server.ts';

const noRuns: Runs = { current: undefined, completed: undefined };

/** The run in play, and the last one that has ended: its screens still need it when nothing runs any more. */
export const rally = live(LevelRushRallyServer.challenge, {
  merge: (older, newer) => ({ current: newer.current, completed: newer.completed ?? older.completed }),
  follow: (now, session) => session.on(RallyMoved, () => void session.start(() => now.refresh())),
});
/** What screens show. */
export const shownRally = afterReels(rally, noRuns);

/** The last race that the player knows of, from its promo or its track. */
export const PromoSettings = saved({ LastSeenLevelRushRallyPromo: text });

/** While the screen of a lost race is open. */
export const failedFlowActive = perSession(() => new Observable(false));

export const keepSpinning = updating(rally, LevelRushRallyServer.keepSpinning, (runs) => runs ?? untold);
export const grabAndGo = updating(rally, LevelRushRallyServer.grabAndGo, (runs) => runs ?? untold);

const milestoneEnd = ({ current }: Runs) => (current?.status === 'RUNNING' ? current.currentMilestone.endDate : undefined);

/** A level may reach a podium; and when the time of a milestone is up, the race is over. */
export function followRally(host: Host): void {
  const now = host.get(rally);
  host.own(() => now.isKnown && now.set({ ...now.value, current: undefined }));
  // The board can be collected in the inbox, too.
  host.on(GiftUserBonuses.collectedWithResult, async ({ bonusId }) => {
    const runs = now.isKnown ? [now.value.current, now.value.completed] : [];
    if (runs.some((run) => run?.bonusId === bonusId)) await now.refresh();
  });
  watchLevel(host, () => host.start(() => now.refresh()));
  stateSwitch(host, mapped(now, milestoneEnd), async (me, endDate) => {
    if (endDate === undefined) return;
    await me.next(at(endDate));
    host.start(() => now.refresh());
  });
}
