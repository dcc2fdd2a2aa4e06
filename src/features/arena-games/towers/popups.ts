import { popup } from '../../../framework/popups/popup.ts';
import { priceParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label } from '../../../framework/views/view.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import { usePaymentPagePurchase } from '../../../store/selling/api.ts';
import { inactivePopup, winPopup } from '../kit/api.ts';

export const WinPopup = winPopup(
  {
    milestone: 'Towers/Popups/sceneMilestone.object',
    board: 'Towers/Popups/sceneBoardWin.object',
    tutorial: 'Towers/Popups/sceneTutorialWin.object',
  },
  { milestone: 2400 },
);
export const InactivePopup = inactivePopup('Towers/Popups/sceneInactive.object');

/** Sells flags. Answers when it has closed. */
export const OfferPopup = popup(
  'Towers/Popups/sceneOffer@.object',
  {
    ...priceParts,
    buy: counted(button('buyBtn')),
    icon: holder('rewardIcon'),
    caption: label('rewardTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  (view, source: TransactionSourceType, host) =>
    new Promise<'BOUGHT' | 'CLOSE'>((done) => {
      host.start(async (me) => {
        const isThere = await usePaymentPagePurchase(me, {
          pageType: 'TOWERS_TOKENS',
          source,
          view: { ...view, sku: view },
          onPurchaseFinished: ({ outcome }) => outcome === 'delivered' && done('BOUGHT'),
        });
        if (!isThere) done('CLOSE');
      });
    }),
);
OfferPopup.example = 'TOWERS_TOKENS';
