import type { ViewContext } from '../../framework/screen/place.ts';
import { back } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { operators } from '../../stand-in/operators.ts';
import { stories } from '../../stand-in/story.ts';
import { benefitsOf } from '../pages/benefits.ts';
import { SkuId, skuOf } from '../rewards/api.ts';
import { showExtraBenefits } from './extra-benefits.ts';

const assetId = 'extrasOfTheStory';
operators({ assets: { [assetId]: [{ name: 'moreInfoLink', kind: 'TEXT', data: 'https://extras.example' }] } });

async function extras(host: Host): Promise<void> {
  const skus = [SkuId.GEMS, SkuId.GLIM_BUCKS, SkuId.GLIM_CLUB_POINTS, SkuId.WILD_CARD, SkuId.CARD_PACK].map((id, i) =>
    skuOf(id, 5 * (i + 1)),
  );
  const bundle = skus.map((sku) => ({ ...sku, initial: sku, appliedBenefits: [], rawData: sku }));
  const { view } = host.place as ViewContext;
  await showExtraBenefits(host, view, { paymentPageType: 'COINS_V2', assetId, benefits: benefitsOf(bundle, []) });
  await host.next(back);
}

export default stories({ isAlone: true }, { five: { opens: extras, sees: 'benefitTxt', taps: ['btnMore'], closes: ['btnClose'] } });
