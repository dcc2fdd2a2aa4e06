/** The server's side of advertisements: who sees which, how often, and what a film is worth. */

import { isRegular } from '../../features/shared/in-app-messages/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { declareOnce } from '../../stand-in/declare-once.ts';
import { coinsFor } from '../../stand-in/economy.ts';
import { Bought, hears } from '../../stand-in/events.ts';
import { mustHave } from '../../stand-in/flags.ts';
import { grant, type Item, item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { hours } from '../../stand-in/time.ts';
import { AdsServer, AgeConsentServer } from './server.ts';

const cloudFilmsADay = 5;

operators({
  config: { ads: { mediation_sdk_key: 'stand-in', consent_settings_id: 'stand-in' } },
  settings: {
    ADS: {
      ads: {
        cooldownBetweenShowedAds: 120,
        cooldownBetweenDeclinedAds: 60,
        maxShowsPerDay: 12,
        featureCooldown: [{ placement: 'BACK_TO_LOBBY', cooldown: 1800 }],
      },
    },
  },
});

export const adsOf = keeps('ads', () => ({ hasBought: false, claimed: 0, claims: [] as number[] }));
hears(Bought, (player, { currency }) => void (adsOf(player).hasBought ||= currency === 'MONEY'));

interface AdReward {
  readonly rewardId: string;
  /** Milliseconds for which it is on offer. */
  readonly lasts: number;
  /** Nothing where the feature gives the reward itself. */
  readonly rewards?: readonly Item[];
}
type RewardOf = (player: Player, data: Readonly<Record<string, unknown>>) => AdReward | undefined;
const rewards = new Map<string, RewardOf>();

/** What a film brings at a feature's place: `adReward('bomb_pick', (player, { level }) => ({ rewardId: 'EXTRA_PICKS', lasts: hours(1) }))`. */
export function adReward(placement: string, reward: RewardOf): void {
  declareOnce('reward for films at', placement);
  rewards.set(placement, reward);
}

const claimsToday = (player: Player) => adsOf(player).claims.filter((time) => clock.now() - time < hours(24));
/** In dollars, as the store counts coins: a day's films don't replace its deals. */
const filmIsWorth = 0.5;
adReward('LOBBY_CLOUD', (player) =>
  isRegular(player) && claimsToday(player).length < cloudFilmsADay
    ? { rewardId: `cloud-${adsOf(player).claimed}`, lasts: hours(1), rewards: [item(SkuId.COINS, coinsFor(player, filmIsWorth))] }
    : undefined,
);

export const adsStandIn = {
  ...standIn(AdsServer, {
    units: (player) => ({
      externalId: `player-${player.id}`,
      adUnits: [
        ...['harbour', 'lagoon', 'beacon', 'pier', 'reef'].map((name, i) => ({
          adUnitId: name,
          adId: `film-${i + 1}`,
          format: 'REWARD' as const,
        })),
        // Who has paid is spared the films that bring nothing, and so is who has only just begun.
        ...(adsOf(player).hasBought || player.level < 15 ? [] : [{ adUnitId: 'ferry', adId: 'break-1', format: 'INTERSTITIAL' as const }]),
      ],
    }),
    reward(player, { placement, featureAdditionalData }) {
      const reward = rewards.get(placement)?.(player, featureAdditionalData);
      return { reward: reward && { rewardId: reward.rewardId, expiration: reward.lasts, rewards: reward.rewards ?? [] } };
    },
    claim(player, { placement, rewardId }) {
      mustHave(player, 'AdvertisementMonetization');
      const reward = rewards.get(placement)?.(player, {});
      const items = (reward?.rewardId === rewardId && reward.rewards) || refuse(409, `There is no reward ${rewardId} at ${placement}.`);
      Object.assign(adsOf(player), { claimed: adsOf(player).claimed + 1, claims: [...claimsToday(player), clock.now()] });
      return { transactionId: `ad-${player.id}-${rewardId}`, rewards: grant(player, items) };
    },
  }),
  ...standIn(AgeConsentServer, { parameters: () => ({ parameters: [{ name: 'isAgeRestrictedUser', value: 'false' }] }) }),
};
