/** Films that the player watches for a reward: `await watchAd(host, { featureName, placement }, (me) => me.ask(Gifts.claim))`. */

import { GenericErrorPopup } from '../../framework/popups/generic-error.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { request, topic } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Sku } from '../../store/rewards/api.ts';

const log = logger('Ads', Category.THIRD_PARTY);

/** What only the feature knows, for the analysts: the level of its game, the offer's id. */
export type AdditionalData = Readonly<Record<string, string | number>>;

export interface AdPlace {
  /** Where the film is offered. The server knows by it what there is to win. */
  readonly placement: string;
  readonly featureAdditionalData?: AdditionalData;
}
export interface AdRewardsState {
  /** A film can be shown now. */
  readonly isReady: boolean;
  /** Until then the reward is on offer. */
  readonly expiration: number;
  readonly rewardId: string;
  readonly adUnitId: string;
  /** Where the server gives them itself. */
  readonly rewards: readonly Sku[];
}
export const noAdReward: AdRewardsState = { isReady: false, expiration: 0, rewardId: '', adUnitId: '', rewards: [] };

/** The player sees that they could watch a film. */
export interface AdOpportunityInfo extends AdPlace {
  readonly featureName: string;
  readonly rewardId: string;
  /** What has brought the offer. */
  readonly triggerType: string;
  readonly adUnitId: string;
  /** The buttons of the popup that offers it. */
  readonly popupAdditionalData?: AdditionalData;
}
/** After the server has given the reward. Without its transaction the analysts see a payment error. */
export interface AdRewardConfirmation {
  readonly transactionId?: string | undefined;
  readonly feature: { readonly featureName: string };
}
export type AdStatus = 'AD_SHOWN' | 'AD_SKIPPED' | 'AD_FAILED';

export const Ads = topic('GB.Ads', {
  videoAdAvailability: request<void, { isReady: boolean }>('GetVideoAdAvailability', { isReady: false }),
  rewardsState: request<AdPlace, AdRewardsState>('GetAdRewardsState', noAdReward),
  opportunityShown: request<AdOpportunityInfo>('AdOpportunityShown'),
  /** Which button of that offer was tapped: "AD", "skip", "gems". */
  opportunityClicked: request<{ placement: string; button: string }>('AdOpportunityClicked'),
  showRewardedAd: request<AdPlace, AdStatus>('ShowRewardedAd', 'AD_FAILED'),
  rewardConfirmed: request<AdRewardConfirmation>('AdRewardConfirmed'),
});

/** Whether a video with a reward could be shown now. */
export async function isVideoAdAvailable(host: Host): Promise<boolean> {
  if (host.ended) return false;
  const { isReady } = await host.ask(Ads.videoAdAvailability);
  log.info(`Ads: isVideoAdAvailable: Video ad availability: ${isReady}`);
  return isReady;
}

/**
 * The whole way from the tap: the film, and if the player has seen it to its end, the reward that the server gives for it.
 * Nothing when they have skipped it. One that doesn't come is told to them.
 */
export async function watchAd<R extends { readonly transactionId: string }>(
  host: Host,
  { featureName, ...place }: AdPlace & { readonly featureName: string },
  grant: (host: Host) => Promise<R | undefined>,
): Promise<R | undefined> {
  await host.ask(Ads.opportunityClicked, { placement: place.placement, button: 'AD' });
  const status = await covered(host, (me) => me.ask(Ads.showRewardedAd, place), { longest: Infinity });
  if (status === 'AD_FAILED') await host.show(GenericErrorPopup, { title: 'ads_failed_title', line: 'ads_failed' });
  if (status !== 'AD_SHOWN') return undefined;
  let granted: R | undefined;
  try {
    granted = await grant(host);
    return granted;
  } finally {
    if (!host.ended) await host.ask(Ads.rewardConfirmed, { transactionId: granted?.transactionId, feature: { featureName } });
  }
}
