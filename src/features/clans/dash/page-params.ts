import { answer } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { ClanDash } from './api.ts';

/** What the next opening of the page is to honour. */
export type ClanDashPageParam =
  | 'MissionsTab'
  | 'RewardsTab'
  | 'RankTab'
  | 'WithEligibleReachedPopup'
  | 'WithClaimWhatYoursOffer'
  | 'WithPremiumUnlockAnimation';

/** They only grow in number until the page closes. */
export const pageParams = perSession(() => new Set<ClanDashPageParam>());

const tabParams: Readonly<Record<string, ClanDashPageParam>> = { Missions: 'MissionsTab', Rank: 'RankTab' };

export function routePageParams(host: Host): void {
  const params = host.get(pageParams);
  const add = (...more: readonly ClanDashPageParam[]) => void more.forEach((one) => params.add(one));
  let isOpen = false;
  host.on(ClanDash.openTab, (name) => add((Object.hasOwn(tabParams, name) && tabParams[name]) || 'RewardsTab'));
  host.on(ClanDash.eligibilityReached, () => add('RewardsTab', 'WithEligibleReachedPopup'));
  host.on(ClanDash.claimWhatYours, () => add('RewardsTab', 'WithClaimWhatYoursOffer'));
  host.on(ClanDash.premiumUnlocked, () => add('RewardsTab', 'WithPremiumUnlockAnimation'));
  host.on(ClanDash.pageOpened, () => void (isOpen = true));
  host.on(ClanDash.pageClosed, () => {
    isOpen = false;
    params.clear();
  });
  answer(ClanDash, { isPageOpen: () => isOpen })(host);
}
