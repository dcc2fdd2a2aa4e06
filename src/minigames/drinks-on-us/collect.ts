import { GenericPopup } from '../../framework/popups/generic.ts';
import { routeErrorPopup, showErrorPopup } from '../../framework/toolkit/popups.ts';
import type { Host } from '../../runtime/host.ts';
import { Unreachable } from '../../runtime/server.ts';
import { words } from '../../runtime/words.ts';
import { type Sku, orShowLater } from '../../store/rewards/api.ts';
import { rewardsOf, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';

/**
 * Has the server pay the bonus. Without a network the player may try again and again. Nothing when it can't be paid, which they
 * have been told.
 */
export async function payBonus(host: Host, { bonusId }: UserBonus): Promise<readonly Sku[] | undefined> {
  const bonuses = host.get(userBonuses);
  for (;;) {
    let failure: unknown;
    const paid = await orShowLater(host, () => bonuses.collect(bonusId), rewardsOf).catch((error: unknown) => {
      if (host.ended) throw error;
      failure = error;
    });
    if (paid) return rewardsOf(paid);
    try {
      await host.wait(bonuses.refresh());
    } catch (error) {
      if (!(error instanceof Unreachable)) throw error;
      await routeErrorPopup(host, error);
      continue;
    }
    const isHeld = bonuses.held.some((held) => held.bonusId === bonusId);
    await (isHeld ? showErrorPopup(host, { err: failure }) : showAlreadyCollectedPopup(host));
    return undefined;
  }
}

const showAlreadyCollectedPopup = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'drinks_goneTitle'),
    lines: [words(host, 'drinks_gone')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });
