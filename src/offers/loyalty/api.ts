import { request, topic } from '../../runtime/bus.ts';

/** The partner's loyalty programme. */
export const Loyalty = topic('GB.Loyalty', {
  /** Without a page it opens at its start. */
  openPage: request<{ page?: string; source: string }>('OpenLoyaltyPage'),
  /** How its icon looks under the programme's present brand. */
  rewardsIcon: request<void, { picture?: string; badge?: number }>('GetRewardsIcon', {}),
  /**
   * Counts up coins that the programme may have raised. `updateBalance` lets the bar follow, from 0 to 1.
   * Answers whether it was shown: not while the programme is switched off or in maintenance.
   */
  showCoinsCollected: request<{ amount: number; multiplier: number; updateBalance: (progress: number) => void }, boolean>(
    'ShowLoyaltyCoinsCollected',
    false,
  ),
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
