import { covered } from '../../framework/popups/waiting.ts';
import { back, build } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { BuyButton, showBenefitBadge, usePaymentPagePurchase } from './api.ts';

const opens = (host: Host) =>
  covered(
    host,
    async (me) => {
      const view = await build(me, BuyButton);
      await usePaymentPagePurchase(me, { pageType: 'COINS_V2', source: 'IN_APP', view });
      await showBenefitBadge(me, view.oldPrice.parent!, { type: 'COUPON', benefitText: '+40%', descriptionText: 'MORE' });
      view.oldPrice.parent!.children.at(-1)!.x = -140;
      await me.next(back);
    },
    { overlay: 'fade' },
  );

export default stories({ opens }, { priced: { sees: 'benefitTxt' } });
