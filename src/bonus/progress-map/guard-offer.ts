import { popup } from '../../framework/popups/popup.ts';
import { closes } from '../../framework/views/view.ts';
import { buyButtonParts, usePaymentPagePurchase } from '../../store/selling/api.ts';

/** Sells a guard for the boats. */
export const GuardOffer = popup(
  'ProgressMapsModule/progressMap_2/sceneGuardOffer.object',
  { ...buyButtonParts, close: closes('closeBtn', 'CLOSE') },
  (view, _: void, host) =>
    new Promise<'BOUGHT'>((close) => {
      host.start((me) =>
        usePaymentPagePurchase(me, {
          pageType: 'BOATS_MAP_GUARD',
          source: 'NONE',
          view,
          onDelivered: () => close('BOUGHT'),
        }),
      );
    }),
);
