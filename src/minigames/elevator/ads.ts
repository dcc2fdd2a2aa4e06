import { type AdRewardsState, Ads, noAdReward } from '../../offers/ads/api.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { adPlacement } from './settings.ts';

export const adFeatureName = 'ElevatorMiniGame';

interface AdState extends Pick<AdRewardsState, 'isReady' | 'expiration' | 'rewardId' | 'adUnitId'> {
  readonly level: number;
}

/** The films that one ride may offer. Whether there is one is asked once for each floor. */
export class AdStates {
  readonly #known = new Map<string, AdState>();

  constructor(private readonly host: Host) {}

  async at(placement: string, level: number): Promise<AdState> {
    const known = this.#known.get(placement);
    if (known?.level === level && (!known.isReady || known.expiration > clock.now())) return known;
    const ad = await this.host.ask(Ads.rewardsState, { placement, featureAdditionalData: { level } });
    const state = { ...(ad.isReady ? ad : noAdReward), level };
    this.#known.set(placement, state);
    return state;
  }

  /** Each film can be watched once. */
  forget(placement: string): void {
    this.#known.delete(placement);
  }
}

interface Opportunity {
  readonly triggerType: string;
  readonly level: number;
  /** Of a pick, or -1 where gems can't buy one. */
  readonly gems: number;
}

/** Tells that the player sees the offer of a film, and what else they could tap. */
export async function reportOpportunity(host: Host, ads: AdStates, { triggerType, level, gems }: Opportunity): Promise<void> {
  const ad = await ads.at(adPlacement, level);
  if (!ad.isReady) return;
  const calls = [['skip', 'null'], ['AD', 'null'], ...(gems > 0 ? [['gems', String(gems)]] : [])];
  await host.ask(Ads.opportunityShown, {
    featureName: adFeatureName,
    placement: adPlacement,
    rewardId: 'EXTRA_PICKS',
    triggerType,
    adUnitId: ad.adUnitId,
    featureAdditionalData: { level },
    popupAdditionalData: {
      CTA_count: calls.length,
      CTA_types: calls.map(([type]) => type).join(),
      CTA_values: calls.map(([, value]) => value).join(),
    },
  });
}
