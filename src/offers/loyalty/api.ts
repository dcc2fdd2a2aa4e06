import { request, topic } from '../../runtime/bus.ts';

/** The partner's loyalty programme. */
export const Loyalty = topic('GB.Loyalty', {
  /** Without a page it opens at its start. */
  openPage: request<{ page?: string; source: string }>('OpenLoyaltyPage'),
  /** How its icon looks under the programme's present brand. */
  rewardsIcon: request<void, { picture?: string; badge?: number }>('GetRewardsIcon', {}),
});
