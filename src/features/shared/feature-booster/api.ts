/** How far the player has come with the boosters of one feature: `watchFeatureBooster(host, 'snakes', showBoosters)`. */

import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { FeatureBoosterServer, type FeatureBoosterState } from './server.ts';

export type { FeatureBoosterState };

const log = logger('FeatureBoosterUserStateApi', Category.FEATURE);

export async function getUserState(host: Host, featureKey: string): Promise<FeatureBoosterState | undefined> {
  const state = await host.wait(host.ask(FeatureBoosterServer.userState, { featureKey }).catch(() => undefined));
  if (!state) log.warn('Failed to fetch Feature Booster user state');
  return state;
}

interface Subscription {
  readonly host: Host;
  readonly state: Observable<FeatureBoosterState | undefined>;
  watchers: number;
}
const subscriptions = perSession(() => new Map<string, Subscription>());

function subscribe(session: Host, featureKey: string): Subscription {
  const subscription: Subscription = {
    host: session.child(),
    state: new Observable<FeatureBoosterState | undefined>(undefined),
    watchers: 0,
  };
  const all = session.get(subscriptions).set(featureKey, subscription);
  subscription.host.own(() => all.delete(featureKey));
  subscription.host.start(async (me) => (subscription.state.value = await getUserState(me, featureKey)));
  return subscription;
}

/** The state is kept while anybody watches it, and forgotten with the last of them. */
export function watchFeatureBooster(host: Host, featureKey: string, see: (state: FeatureBoosterState) => void): void {
  const subscription = host.get(subscriptions).get(featureKey) ?? subscribe(host.get(Session), featureKey);
  subscription.watchers++;
  host.own(() => void (--subscription.watchers === 0 && subscription.host.end()));
  subscription.state.watch(host, (state) => state && see(state));
}
