import { request, topic } from '../../runtime/bus.ts';

/** The partner's loyalty programme. */
export const Loyalty = topic('GB.Loyalty', {
  /** Without a page it opens at its start. */
  openPage: request<{ page?: string; source: string }>('OpenLoyaltyPage'),
  /** How its icon looks under the programme's present brand. */
  rewardsIcon: request<void, { picture?: string; badge?: number }>('GetRewardsIcon', {}),
});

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
export const isTier = (tier: string): tier is keyof typeof tierStates => Object.hasOwn(tierStates, tier);
