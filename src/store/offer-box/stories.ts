import { showOverlay } from '../../framework/popups/waiting.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { placeOf } from '../../framework/screen/place.ts';
import { back } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { showOfferBox } from './api.ts';

async function threeOptions(host: Host): Promise<void> {
  const page = (await getPaymentPageByType(host, 'COINS_V2'))!;
  holdNotices(host);
  showOverlay(host, { overlay: 'fade' });
  await showOfferBox(
    host,
    placeOf(host)!.view,
    { ...page, options: page.options.slice(2, 5) },
    { small: [3], middle: [4], big: [5], selectedOptionId: 4 },
  );
  await host.next(back);
}

export default stories({}, { threeOptions: { opens: threeOptions, sees: '(//mainSkuTxt)[3]' } });
