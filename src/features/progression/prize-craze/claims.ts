/*
 * Claims the prize of one mission or of all at once, and shows what was paid. Both ways run
 * through one wrapper that counts the claims under way on the visit, so whoever holds the same
 * visit can tell that one is pending. A single claim hands its rewards to `collectRewards` with
 * the node they come from, while claiming all asks under a waiting cover and then opens a winning
 * popup.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, orAskAgain, orShowLater, type Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import type { Mission } from './model.ts';
import { claimAllMissions, claimMission } from './state.ts';
import type { ArenaVisit } from './visit.ts';

const log = logger('PrizeCrazeClaims', Category.FEATURE);

async function claiming(host: Host, { claimsInProgress }: ArenaVisit, work: (me: Host) => Promise<unknown>): Promise<void> {
  // A counter and not a flag, since claims can overlap: when the first of two ends, 1 is left.
  claimsInProgress.value++;
  // A failed claim lowers the count too; otherwise it would stay above 0 for good.
  await host.run(work).finally(() => claimsInProgress.value--);
}

export const claim = (host: Host, visit: ArenaVisit, { uniqueId }: Mission, from: SceneNode): Promise<void> =>
  claiming(host, visit, (me) =>
    collectRewards(me, from, async (session) => (await orAskAgain(session, () => session.ask(claimMission, { uniqueId }))).rewardResults),
  );

export const claimAll = (host: Host, visit: ArenaVisit): Promise<void> =>
  claiming(host, visit, async (me) => {
    // Held before the request goes out, so the balance on show doesn't rise before the popup's
    // button calls this release.
    const showCoins = me.own(me.get(wallet).hold());
    const { eventId } = visit.state.value;
    const paid = await covered(me, (waiting) => {
      const claimAll = (session: Host) => orAskAgain(waiting, () => session.ask(claimAllMissions, { eventId }));
      return orShowLater(waiting, claimAll, ({ rewardResults }) => rewardResults);
    });
    // An empty list, as when only locked prizes are left, opens no popup.
    if (paid?.rewardResults.length) await showClaimAllResult(me, paid.rewardResults, showCoins);
  });

async function showClaimAllResult(host: Host, rewardResults: readonly Sku[], collected: () => void): Promise<void> {
  try {
    await showWinningPopup(host, {
      premium: true,
      title: words(host, 'prizeCraze_wonTitle'),
      subTitle: words(host, 'prizeCraze_wonSubtitle'),
      collectBtn: { content: words(host, 'prizeCraze_wonButton'), clicked: collected },
      skuLayout: rewardResults,
      skuShortDescription: true,
      mergeSkus: true,
    });
  } catch (error) {
    // A popup that fails because its host has ended is no news, so only an error under a live host
    // is logged. Neither is thrown on.
    if (!host.ended) log.error(`Error occurred while showing Claim All result popup: ${String(error)}`);
  }
}
