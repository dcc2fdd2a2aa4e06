import { ArenaRewards } from '../../../lobby/arena-rewards/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { skusInBundle } from '../../../store/bundles/api.ts';
import { Dashes } from './api.ts';
import { challenges } from './challenges/challenges.ts';
import { CollectFlow, RewardsPopup } from './rewards-popup.ts';
import { bundlesFeature } from './server.ts';
import { type SuperDash, superDashFlow } from './super-dash-rewards.ts';

interface Finished {
  readonly rewardId: string;
  readonly bundleId: string;
}

/** Pays a finished dash and celebrates it. One that has been collected elsewhere is only taken off the screen. */
async function collect(host: Host, { rewardId, bundleId }: Finished, Flow: typeof CollectFlow): Promise<void> {
  const release = host.own(host.get(wallet).hold());
  host.publish(Dashes.collectStarted);
  try {
    const skus = await skusInBundle(host, bundleId, bundlesFeature);
    const { status } = await host.ask(ArenaRewards.collect, { rewardId });
    if (status === 'FAIL') throw new Error(`The reward ${rewardId} of the dashes could not be collected`);
    host.get(Session).start((session) => session.get(challenges).refresh()); // also if the player leaves the screen
    if (status !== 'ALREADY_COLLECTED') await host.show(RewardsPopup, { dash: { skus, release }, Flow });
  } finally {
    release();
    host.publish(Dashes.collectFinished);
  }
}

export const collectChallenge = (host: Host, challenge: Finished): Promise<void> => collect(host, challenge, CollectFlow);
export const collectSuperDash = (host: Host, finished: Finished, about: SuperDash): Promise<void> =>
  collect(host, finished, superDashFlow(about));
