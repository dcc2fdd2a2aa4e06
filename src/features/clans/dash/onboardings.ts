/** The player is shown round by the first of these that they meet. The last one is about ranks alone. */
export const onboardings = ['clan-dash-missions', 'clan-dash-rewards', 'clan-dash-rank'] as const;
export type Onboarding = (typeof onboardings)[number];
