import { afterReels, type BetInfo, Machines } from '../../../machine/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Observable } from '../../../runtime/observable.ts';
import { TimeChallengeMoved, TimeChallenges } from '../../events/time-challenges/api.ts';
import { type BetIndexModel, isNoBetIndexData } from './model.ts';

const betIndexKey = 'bet-index-missions';

export const betIndexModel = live(
  {
    async ask(host: Host): Promise<BetIndexModel | undefined> {
      const [{ challenge }, { info }] = await Promise.all([
        host.ask(TimeChallenges.get, { key: betIndexKey }),
        host.ask(TimeChallenges.getInfo, { key: betIndexKey }),
      ]);
      const model = challenge && { timeChallengeModel: challenge, superChallengeModel: info ?? { rewards: [], minBet: 0 } };
      return model && !isNoBetIndexData(model) ? model : undefined;
    },
  },
  {
    movedBySpins: true,
    freshUntil: (now) => now?.timeChallengeModel.expiration ?? Infinity,
    follow(now, session) {
      session.on(TimeChallengeMoved, (moved) => {
        if (moved.key !== betIndexKey) return;
        now.change((known) => {
          if (!known) return undefined;
          const { timeChallengeModel } = known;
          const isDone = moved.progress >= timeChallengeModel.target;
          const status = isDone ? 'COMPLETED' : timeChallengeModel.status;
          return { ...known, timeChallengeModel: { ...timeChallengeModel, progress: moved.progress, status } };
        });
      });
    },
  },
);
export const shownBetIndex = afterReels<BetIndexModel | undefined>(betIndexModel, undefined);

/** Of the open machine; nothing in the lobby. */
export const currentBet = perSession(() => new Observable<Pick<BetInfo, 'betIndex' | 'totalBets'> | undefined>(undefined));

export async function followBet(host: Host): Promise<void> {
  const bet = host.get(currentBet);
  host.own(() => void (bet.value = undefined));
  host.on(Machines.betChanged, (now) => void (bet.value = now));
  const open = await host.ask(Machines.current);
  if (open) bet.value = open;
}
