import { hasFlag } from '../../framework/feature.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { segments } from '../../runtime/server/flags.ts';
import type { Stateful } from '../../runtime/steps.ts';

/** The looks of its tiers' medals, by the names that the server gives them. */
export const tierStates = {
  BRONZE: 'Bronze',
  SILVER: 'Silver',
  GOLD: 'Gold',
  PLATINUM: 'Platinum',
  DIAMOND: 'Diamond',
  ROYAL_DIAMOND: 'RoyalDiamond',
  BLACK_DIAMOND: 'BlackDiamond',
} as const;
export type Tier = keyof typeof tierStates;
/** From the lowest to the highest. The programme numbers them from 1. */
export const tiers = Object.keys(tierStates) as Tier[];
export const isTier = (tier: string): tier is Tier => Object.hasOwn(tierStates, tier);

/** The partner's loyalty programme. */
export const Loyalty = topic('GB.Loyalty', {
  /** Without a page it opens at its start. */
  openPage: request<{ page?: string; source: string }>('OpenLoyaltyPage'),
  /** The player's tier, as the server has last told it. */
  socialStatus: request<void, Tier>('GetLoyaltySocialStatus', 'BRONZE'),
  /** Its icon wears the player's tier, and counts messages that nobody has read and a new tier. */
  rewardsIcon: request<void, { picture?: string; badge?: number }>('GetRewardsIcon', {}),
  rewardsIconChanged: event('RewardsIconChanged'),
  /**
   * Counts up coins that the programme may have raised. `updateBalance` lets the bar follow, from 0 to 1.
   * Answers whether it was shown: not while the programme is switched off or in maintenance.
   */
  showCoinsCollected: request<
    { amount: number; multiplier: number; areWaiting?: boolean; updateBalance: (progress: number) => void },
    boolean
  >('ShowLoyaltyCoinsCollected', false),
});

type TierState = (typeof tierStates)[Tier];
export type TierSkin = TierState | `${TierState}Old`;
/** The states of a node that follows the player's tier: each tier under the programme's present brand and under the one before. */
export const tierSkins: readonly TierSkin[] = Object.values(tierStates).flatMap((state) => [state, `${state}Old`] as const);

/** The look under the brand that the player knows. */
export const skinOf = (host: Host, state: TierState): TierSkin => (hasFlag(host, segments.PXS_REBRANDING) ? state : `${state}Old`);

/** A tier's badge in that look, as small as bars and plates need it. */
export const tierIcon = (host: Host, state: TierState): string => `LoyaltyIcons/${skinOf(host, state)}`;

/** Dresses nodes for the player's tier. They may have other states beside. */
export const rewardsCustomizer = {
  customize<Other extends string>(host: Host, node: Stateful<TierSkin | Other>, tier: Tier): void {
    rewardsCustomizer.customizeByState(host, node, tierStates[tier]);
  },
  customizeByState<Other extends string>(host: Host, node: Stateful<TierSkin | Other>, state: TierState): void {
    node.state = skinOf(host, state);
  },
};
