import { popup } from '../../framework/popups/popup.ts';
import { closes } from '../../framework/views/view.ts';
import { Signal } from '../../runtime/signal.ts';
import { buyButtonParts, usePaymentPagePurchase } from '../../store/selling/api.ts';

/** Sells a guard for the boats. */
export const GuardOffer = popup(
  'ProgressMapsModule/progressMap_2/sceneGuardOffer.object',
  { ...buyButtonParts, close: closes('closeBtn', 'CLOSE') },
  async (view, _: void, host) => {
    const bought = new Signal();
    await usePaymentPagePurchase(host, { pageType: 'BOATS_MAP_GUARD', source: 'NONE', view, onDelivered: () => bought.emit() });
    await host.next(bought);
    return 'BOUGHT' as const;
  },
);
