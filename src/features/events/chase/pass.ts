import { busy } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { priceParts, showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder } from '../../../framework/views/view.ts';
import { at } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { buy } from '../../../store/api.ts';
import { getPaymentPageByType, type PageOption } from '../../../store/pages/api.ts';
import { mergeRewards, showRewards, type Sku } from '../../../store/rewards/api.ts';
import { showOptionPrice } from '../../../store/selling/api.ts';
import { xHuntAssetIds } from './assets.ts';
import { chase, hasPass } from './chase.ts';
import type { XHuntChaseState } from './model.ts';

const log = logger('XHuntPayment', Category.PAYMENTS);

interface PassOffer {
  readonly option: PageOption;
  /** All that the pass brings along the way. */
  readonly rewards: readonly Sku[];
  readonly endsAt: number;
}

const PassPopup = popup(
  'XHunt/Pass/scenePassPage@.object',
  {
    ...timerParts,
    ...priceParts,
    rewards: holder('passRewards'),
    background: holder('passBackground'),
    buy: counted(button('buyBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { option, rewards, endsAt }: PassOffer, host) => {
    showTimer(host, view, endsAt);
    host.start((me) => bindImage(me, { assetId: xHuntAssetIds.offer, assetName: 'background' }, view.background));
    await Promise.all([showRewards(host, view.rewards, rewards), showOptionPrice(host, view, option)]);
    for (;;) {
      const [choice] = await host.choice({ buy: view.buy.tapped, over: at(endsAt) });
      if (choice === 'over') return 'OVER' as const; // the chase says goodbye itself
      const { outcome, status } = await buy(host, option, { source: 'X_HUNT_PASS' });
      if (status === 'OVER') return 'CLOSE' as const;
      // The chase says whose the pass is: the server may have given it before it could say so.
      await host.attempt(host.get(chase).refresh());
      if (outcome === 'delivered' || outcome === 'pending' || (await hasPass(host))) return 'BOUGHT' as const;
    }
  },
  { assets: 'xhunt_arena' },
);

interface LoadedPage {
  readonly loaded: boolean;
  readonly alreadyPurchased: boolean;
  readonly option?: PageOption | undefined;
}
async function loadPage(host: Host): Promise<LoadedPage> {
  try {
    await host.wait(host.get(chase).refresh());
    if (await hasPass(host)) return { loaded: true, alreadyPurchased: true };
    const option = (await getPaymentPageByType(host, 'X_HUNT_PASS'))?.firstOption;
    return { loaded: option !== undefined, alreadyPurchased: false, option };
  } catch (error) {
    if (host.ended) throw error;
    log.warn('The page of the pass has not come', error);
    return { loaded: false, alreadyPurchased: false };
  }
}

/** Sells the pass of the chase. Answers whether it is the player's now. */
export async function offerPass(host: Host, { milestones, endsAt }: XHuntChaseState): Promise<boolean> {
  const page = await busy(host, loadPage);
  if (!page?.option) {
    if (page && !page.alreadyPurchased) await host.show(GenericErrorPopup, troubles.featureUnavailable);
    return page?.alreadyPurchased ?? false;
  }
  const rewards = mergeRewards(milestones.flatMap(({ prizes }) => prizes.flatMap(({ type, rewards }) => (type === 'PASS' ? rewards : []))));
  return (await host.show(PassPopup, { option: page.option, rewards, endsAt })) === 'BOUGHT';
}
