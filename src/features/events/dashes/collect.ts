import { busy } from '../../../framework/popups/busy.ts';
import { ArenaRewards } from '../../../lobby/arena-rewards/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { skusInBundle } from '../../../store/bundles/api.ts';
import { Dashes, type FinishedDash } from './api.ts';
import { challenges } from './challenges/challenges.ts';
import { CollectFlow, RewardsPopup } from './rewards-popup.ts';
import { bundlesFeature } from './server.ts';
import { superDashFlow } from './super-dash-rewards.ts';

/** Pays a finished dash and celebrates it. One that has been collected elsewhere is only taken off the screen, and a failure is told. */
export async function collectDash(host: Host, { rewardId, bundleId, rewards = [], superDash }: FinishedDash): Promise<boolean> {
  const release = host.own(host.get(wallet).hold());
  host.publish(Dashes.collectStarted);
  try {
    const paid = await busy(host, async (me) => {
      // It is paid, even if nobody can say what was in it.
      const bundle = rewards.length > 0 ? rewards : host.attempt(skusInBundle(host, bundleId, bundlesFeature));
      const { status } = await me.ask(ArenaRewards.collect, { rewardId });
      if (status === 'FAIL') throw new Error(`The reward ${rewardId} of the dashes could not be collected`);
      host.get(Session).start((session) => session.get(challenges).refresh()); // also if the player leaves the screen
      if (status === 'ALREADY_COLLECTED') return undefined;
      return { skus: (await bundle) ?? [], Flow: superDash ? superDashFlow(await superDash()) : CollectFlow };
    });
    if (!paid) return false;
    await host.show(RewardsPopup, { dash: { skus: paid.skus, release }, Flow: paid.Flow });
    return true;
  } finally {
    release();
    host.publish(Dashes.collectFinished);
  }
}
