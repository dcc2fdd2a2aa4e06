import type { Ask, Host } from '../../runtime/host.ts';
import { type Kept, live, untold, updating } from '../../runtime/live.ts';
import { orNothing } from '../../runtime/server.ts';
import { skusInBundle } from '../bundles/api.ts';
import type { Sku } from '../rewards/sku.ts';
import { DashPointsServer, stateMessage, updateMessage } from './server.ts';
import { type DashPointsState, isInDoubt, mergeStates, stateFrom, withCollected, withPoints } from './state.ts';

/** Whose pass it is, and the realtime messages that move it. */
export interface DashPointsFeature {
  readonly featureName: string;
  /** Brings new points. */
  readonly updateMessage: string;
  /** Brings the whole pass. */
  readonly stateMessage: string;
  /** By this name the server knows the bundles that lie along the way. */
  readonly bundlesFeatureName: string;
}

interface DashPoints extends Kept<DashPointsState | undefined>, DashPointsFeature {
  /** What the bundle of a prize holds. */
  rewardsIn(host: Host, bundleId: string): Promise<readonly Sku[]>;
  /** Pays a prize, be it for the first time: what has been collected elsewhere brings nothing. */
  readonly collect: Ask<{ points: number; bundleId: string }, readonly Sku[]>;
}

/**
 * The pass of a feature, kept for the session: `export const questPass = dashPoints({ featureName: 'quest', … })`.
 * `await host.ask(questPass)` gives it, and nothing while there is none. `host.get(questPass).watch(…)` follows it.
 */
export function dashPoints(feature: DashPointsFeature): DashPoints {
  const { featureName, bundlesFeatureName } = feature;
  const load: Ask<{}, DashPointsState | undefined> = {
    async ask(host) {
      const state = await host.ask(orNothing(DashPointsServer.state), { featureName });
      return state && stateFrom(state);
    },
  };
  const pass: Kept<DashPointsState | undefined> = live(load, {
    movedBySpins: true,
    movedByPurchases: true,
    freshUntil: (state) => state?.endsAt ?? 0,
    merge: mergeStates,
    follow(now, session) {
      const known = () => (now.isKnown ? now.value : undefined);
      session.on(stateMessage(feature.stateMessage), async (record) => {
        const [pass, told] = [known(), stateFrom(record)];
        if (pass && isInDoubt(pass, told)) await now.refresh();
        else now.set(told);
      });
      session.on(updateMessage(feature.updateMessage), async ({ seasonId, points }) => {
        const pass = known();
        const isSameSeason = pass && (pass.seasonId ?? seasonId) === (seasonId ?? pass.seasonId);
        if (isSameSeason && !isInDoubt(pass, { ...pass, seasonId, currentPoints: points })) now.set(withPoints(pass, points));
        else await now.refresh();
      });
    },
  });
  return {
    ...feature,
    ...pass,
    rewardsIn: (host, bundleId) => skusInBundle(host, bundleId, bundlesFeatureName),
    collect: {
      async ask(host, { points, bundleId }) {
        const pay = updating(pass, DashPointsServer.collect, ({ state, rewards }) => {
          if (!state) return untold;
          return rewards.length > 0 ? withCollected(stateFrom(state), points, bundleId) : stateFrom(state);
        });
        return (await host.ask(pay, { featureName, points, bundleId })).rewards;
      },
    },
  };
}
