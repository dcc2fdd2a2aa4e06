import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { LobbyPluginOutlet, lobbyVisit } from '../../lobby/api.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { adService } from './ads.ts';
import { Ads } from './api.ts';
import { floatingCloud } from './cloud.ts';

const answers = answer(Ads, {
  videoAdAvailability: (host) => ({ isReady: host.get(adService).isReady }),
  rewardsState: (host, place) => host.get(adService).getAdRewardsState(host, place),
  opportunityShown: (host, opportunity) => host.get(adService).notifyAdOpportunityWasShowed(opportunity),
  opportunityClicked: (host, { placement, button }) => host.get(adService).notifyAdOpportunityWasClicked(placement, button),
  showRewardedAd: (host, place) => host.get(adService).showRewardedAd(place),
  rewardConfirmed: (host, confirmation) => host.get(adService).notifyAdWasRewarded(confirmation),
});

/** Those to whom the server has assigned such films see one now and then on their way back from a machine. */
async function filmAfterMachine(host: Host): Promise<void> {
  if (host.get(lobbyVisit).userCameFromSource !== 'GAME') return;
  await interrupt(host, { rank: 'offer' }, (me) => me.wait(me.get(adService).showInterstitial('BACK_TO_LOBBY')));
}

export default feature({
  always: [answers, (host) => host.get(adService).run(host), fill(LobbyPluginOutlet, (host, screen) => floatingCloud(host, screen))],
  lobby: [filmAfterMachine],
});
