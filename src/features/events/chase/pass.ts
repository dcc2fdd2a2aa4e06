import { busy } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { priceParts, showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label } from '../../../framework/views/view.ts';
import { at } from '../../../runtime/clock.ts';
import { commas } from '../../../runtime/formats.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { buy } from '../../../store/api.ts';
import { getPaymentPageByType, type PageOption, visibleBenefits } from '../../../store/pages/api.ts';
import { mergeRewards, showRewards, type Sku } from '../../../store/rewards/api.ts';
import { showOptionPrice } from '../../../store/selling/api.ts';
import { xHuntAssetIds } from './assets.ts';
import { chase, hasPass } from './chase.ts';
import { passPrizes, type XHuntChaseState } from './model.ts';

const log = logger('XHuntPayment', Category.PAYMENTS);

interface PassOffer {
  readonly option: PageOption;
  /** From the stops that the player has reached: it comes with the purchase. */
  readonly reached: readonly Sku[];
  /** What the player has yet to reach. */
  readonly ahead: readonly Sku[];
  /** To the last stop. */
  readonly stepsLeft: number;
  readonly endsAt: number;
}

const PassPopup = popup(
  'XHunt/Pass/scenePassPage@.object',
  {
    ...timerParts,
    ...priceParts,
    now: holder('passNow'),
    nowRewards: holder('nowRewards'),
    later: holder('passLater'),
    laterRewards: holder('laterRewards'),
    stepsLeft: label('stepsLeftTxt'),
    background: holder('passBackground'),
    buy: counted(button('buyBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { option, reached, ahead, stepsLeft, endsAt }: PassOffer, host) => {
    showTimer(host, view, endsAt);
    view.later.visible = ahead.length > 0;
    view.stepsLeft.text = words(host, 'xhunt_passLater', commas(stepsLeft));
    host.start((me) => bindImage(me, { assetId: xHuntAssetIds.offer, assetName: 'background' }, view.background));
    await Promise.all([
      showRewards(host, view.laterRewards, mergeRewards(ahead)),
      showOptionPrice(host, view, option, async (now, me) => {
        const atOnce = mergeRewards([...visibleBenefits(now), ...reached]);
        view.now.visible = atOnce.length > 0;
        await showRewards(me, view.nowRewards, atOnce);
      }),
    ]);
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
export async function offerPass(host: Host, state: XHuntChaseState): Promise<boolean> {
  const page = await busy(host, loadPage);
  if (!page?.option) {
    if (page && !page.alreadyPurchased) await host.show(GenericErrorPopup, troubles.featureUnavailable);
    return page?.alreadyPurchased ?? false;
  }
  return (await host.show(PassPopup, { option: page.option, ...passPrizes(state), endsAt: state.endsAt })) === 'BOUGHT';
}
