import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Observable } from '../../../runtime/observable.ts';
import { deliveries } from '../../../store/api.ts';
import { collectOnce, getBonusInfo, type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { buildChaseState, type ChasePrize, mergeChases, updatePrizes, withSteps, type XHuntChaseState } from './model.ts';
import { StepsReceived, XHuntBonusInfo, XHuntServer } from './server.ts';

const bonusesNow = (host: Host) => host.get(userBonuses).getBonuses('X_HUNT');
const isOf = (chaseId: string) => (bonus: UserBonus) => getBonusInfo(bonus, XHuntBonusInfo)?.chaseId === chaseId;

/** What the server holds for the player from this chase. */
export async function chaseBonuses(host: Host, chaseId: string): Promise<UserBonus[]> {
  await host.wait(host.get(userBonuses).refresh());
  return bonusesNow(host).filter(isOf(chaseId));
}
/** What it still holds from others. */
export async function expiredBonuses(host: Host, chaseId?: string): Promise<UserBonus[]> {
  const current = (await host.ask(chase))?.chaseId;
  await host.wait(host.get(userBonuses).refresh());
  return bonusesNow(host).filter((bonus) => {
    const of = getBonusInfo(bonus, XHuntBonusInfo)?.chaseId;
    return of !== undefined && of !== current && (chaseId === undefined || of === chaseId);
  });
}

async function loadChase(host: Host): Promise<XHuntChaseState | undefined> {
  const [running] = (await host.ask(XHuntServer.chases)).chases;
  if (!running) return undefined;
  const { chase: record, configuration } = await host.ask(XHuntServer.chase, running);
  if (!record || !configuration) return undefined;
  // The bonuses come second: what the chase says is reached, they hold or have paid.
  return updatePrizes(buildChaseState(running.chaseId, record, configuration), record, await chaseBonuses(host, running.chaseId));
}

/** What has come since the player was on the road last, the oldest first. */
interface Progress {
  readonly chaseId: string;
  readonly from: number;
}
export const progressQueue = perSession(() => new Observable<readonly Progress[]>([]));

/** The chase that runs, or nothing. It may be over already. */
export const chase = live<XHuntChaseState | undefined>(
  { ask: loadChase },
  {
    growsWithPlayer: true,
    freshUntil: (now) => now?.endsAt ?? 0,
    merge: mergeChases,
    follow(now, session) {
      const queue = session.get(progressQueue);
      session.on(StepsReceived, async ({ chaseId, steps }) => {
        const known = now.isKnown ? now.value : undefined;
        if (known?.chaseId !== chaseId || steps === undefined) return void (await now.refresh());
        if (steps <= known.steps) return; // late, or for the second time
        queue.value = [...queue.value, { chaseId, from: known.steps }];
        const hasReached = known.milestones.some(({ stepsRequired }) => stepsRequired > known.steps && stepsRequired <= steps);
        now.replace(withSteps(known, steps)); // it stands on what is known, so there is nothing to merge
        if (hasReached) await now.refresh(); // its prize has a bonus now
      });
      session.on(deliveries('X_HUNT_PASS'), () => now.refresh());
      // One that was collected from the inbox is collected here, too.
      session.on(session.get(userBonuses).changed, () => {
        const known = now.isKnown ? now.value : undefined;
        if (known) now.set(updatePrizes(known, known, bonusesNow(session).filter(isOf(known.chaseId))));
      });
    },
  },
);

export const hasPass = async (host: Host): Promise<boolean> => (await host.ask(chase))?.hasPass ?? false;

/** Pays a prize. Nothing when it is paid already, or is being paid. */
export async function collectPrize(host: Host, { bonusId, rewardState }: ChasePrize): Promise<UserBonus | undefined> {
  if (bonusId === undefined || rewardState !== 'REACHED') return undefined;
  return collectOnce(host, bonusId, () => host.get(userBonuses).collect(bonusId, 'X_HUNT'));
}
