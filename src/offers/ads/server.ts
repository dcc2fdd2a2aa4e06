import { toClientTypeName } from '../../net/client-types.ts';
import { IDevice } from '../../net/device.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { live } from '../../runtime/live.ts';
import { Category, logger } from '../../runtime/log.ts';
import { anything, byKey, endsIn, int, known, list, maybe, must, num, type Of, oneOf, or, reader, text } from '../../runtime/record.ts';
import { get, isOutOfReach, post, server } from '../../runtime/server.ts';
import { gameSettings } from '../../runtime/server/game-settings.ts';
import { Sku } from '../../store/rewards/api.ts';

const log = logger('Ads', Category.THIRD_PARTY);

const AdUnit = {
  /** As the mediation service knows it. */
  adUnitId: must(text),
  adId: text,
  format: known(oneOf('REWARD', 'INTERSTITIAL')),
};
export type AdUnit = Of<typeof AdUnit>;

export const AdsServer = server('stage_data:ads_service_path', {
  units: get('units', {}, { adUnits: maybe(list(AdUnit)), externalId: maybe(text) }),
  /** What a film at this place brings now. */
  reward: post(
    'reward',
    { placement: must(text), featureAdditionalData: byKey(anything) },
    { reward: maybe({ rewardId: must(text), expiration: endsIn, rewards: list(Sku) }) },
    { isRepeatable: true },
  ),
  claim: post('claim', { placement: must(text), rewardId: must(text) }, { transactionId: text, rewards: list(Sku) }, { hasGuid: true }),
});
export const AgeConsentServer = server('stage_data:age_consent_service_path', {
  parameters: get('', { clientType: text, clientVersion: text }, { parameters: list({ name: text, value: text }) }),
});

export interface AdUnitsInfo {
  readonly adUnits: readonly AdUnit[];
  /** By which the mediation service knows the player. */
  readonly externalId: string;
}
const noAds: AdUnitsInfo = { adUnits: [], externalId: '' };

/** Nothing when the server says no. It fails while that is out of reach. */
export async function getAdUnits(host: Host): Promise<AdUnitsInfo | undefined> {
  try {
    const { adUnits, externalId } = await host.ask(AdsServer.units);
    if (adUnits && externalId) return { adUnits, externalId };
    if (adUnits) log.warn('Ads: getAdUnits: response.externalId is missing');
    return noAds;
  } catch (error) {
    if (host.ended || isOutOfReach(error)) throw error;
    log.error('Ads: getAdUnits error: ', error);
    return undefined;
  }
}

/** Cool-downs are seconds. Operators use either name for the one after a film that was watched. */
const AdsSettings = {
  cooldownBetweenShowedAds: maybe(num),
  cooldownBetweenAds: num,
  cooldownBetweenDeclinedAds: num,
  /** 0 for no limit. */
  maxShowsPerDay: int,
  maxLoadedAdUnitAmount: or(int, 4),
  maxLoadedAdUnitAmountForHighTier: or(int, 10),
  delayBetweenLoadsMs: or(int, 2000),
  /** From one film at a place to the next there. */
  featureCooldown: list({ placement: text, cooldown: num }),
};
export type AdsSettings = Of<typeof AdsSettings>;

export const defaultAdsSettings: AdsSettings = reader(AdsSettings)({});

export const adsSettings = live({
  ask: async (host: Host) => (await host.ask(gameSettings('ADS', { ads: maybe(AdsSettings) })))?.ads ?? defaultAdsSettings,
});

const ageParameter = 'isAgeRestrictedUser';

/** What the law of the player's country says of their age. Nothing when nobody can tell. */
export async function getAgeConsentParameter(host: Host): Promise<string | undefined> {
  try {
    const clientType = toClientTypeName(host.get(IGameSession).clientType);
    const { parameters } = await host.ask(AgeConsentServer.parameters, { clientType, clientVersion: host.get(IDevice).version });
    return parameters.find(({ name }) => name === ageParameter)?.value;
  } catch (error) {
    if (host.ended) throw error;
    log.warn('Ads: the age consent has not come', error);
    return undefined;
  }
}
