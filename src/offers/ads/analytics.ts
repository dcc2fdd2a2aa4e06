import type { Host } from '../../runtime/host.ts';
import { IGlimmerbayAnalytics } from '../../runtime/server.ts';
import type { AdditionalData, AdOpportunityInfo } from './api.ts';
import type { AdEvent } from './device.ts';

/** A film, and as whom the mediation service knows the player. */
export interface AdInfo extends Omit<AdEvent, 'type' | 'errorCode'> {
  readonly adId: string;
  readonly adUserId: string;
}
/** An offer to watch one, and how often its buttons were tapped. */
export type Opportunity = AdOpportunityInfo & { clicks: number };

const fieldsOf = ({ adId, adUnitId, adUserId, placement, networkName, creativeId, revenue }: AdInfo) => ({
  ad_unit_id: adUnitId,
  ad_user_id: adUserId,
  ad_id: adId,
  placement,
  network_name: networkName,
  creative_id: creativeId,
  revenue,
});
const offerFields = (opportunity: Opportunity | undefined) => ({
  is_opportunistic: opportunity !== undefined,
  ad_format: 'REWARD',
  trigger_type: opportunity?.triggerType ?? '',
  reward_id: opportunity?.rewardId ?? '',
});
const additional = (data: AdditionalData | undefined) => JSON.stringify(data ?? {});

export function adsAnalytics(host: Host) {
  const analytics = host.get(IGlimmerbayAnalytics);
  const log = (event: string) => (ad: AdInfo) => analytics.logEvent(event, fieldsOf(ad));
  const offerData = (opportunity: Opportunity) => ({
    feature_additional_data: additional(opportunity.featureAdditionalData),
    popup_additional_data: additional(opportunity.popupAdditionalData),
  });
  return {
    adLoadSuccess: log('AD_LOAD_SUCCESS'),
    adIsReadyForReward: log('AD_READY_FOR_REWARD'),
    adShowFailed: (ad: AdInfo, errorCode = 0) => analytics.logEvent('AD_SHOW_FAILED', { ...fieldsOf(ad), error_code: errorCode }),
    adImpression(adId: string, adUserId: string, opportunity: Opportunity) {
      const { adUnitId, placement } = opportunity;
      analytics.logEvent('AD_IMPRESSION', {
        ad_unit_id: adUnitId,
        ad_user_id: adUserId,
        ad_id: adId,
        placement,
        ...offerFields(opportunity),
        ...offerData(opportunity),
      });
    },
    adCtaClicked: (ad: AdInfo, opportunity: Opportunity, button: string) =>
      analytics.logEvent('AD_CTA_CLICKED', {
        ...fieldsOf(ad),
        ...offerFields(opportunity),
        ...offerData(opportunity),
        CTA_clicked_type: button,
        ad_unit_name: ad.adUnitId,
      }),
    adRewarded: (ad: AdInfo, opportunity: Opportunity | undefined, featureName: string, transactionId: string, errorMessage: string) =>
      analytics.logEvent('AD_REWARDED', {
        ...fieldsOf(ad),
        ...offerFields(opportunity),
        feature_name: featureName,
        transaction_id: transactionId,
        clicks_count: opportunity?.clicks ?? 0,
        error_message: errorMessage,
        ad_unit_name: ad.adUnitId,
      }),
  };
}
