import { type Host, perSession } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { price, words } from '../../runtime/words.ts';
import type { ProductDetails } from '../billing/purchase.ts';
import { deviceStore } from '../billing/stores.ts';
import type { PageOption } from '../pages/page.ts';

const products = perSession(() => new Map<string, ProductDetails>());

/** Asks the device's store what these options cost there. Without its answer the server's prices are shown. */
export async function loadPrices(host: Host, options: readonly PageOption[]): Promise<void> {
  const names = [...new Set(options.flatMap(({ mobileProductName }) => mobileProductName || []))];
  const store = host.get(deviceStore);
  try {
    if (names.length === 0 || !(await host.wait(store.initialize()))) return;
    for (const details of await host.wait(store.getProducts(names))) host.get(products).set(details.sku, details);
  } catch (error) {
    if (error instanceof Ended) throw error;
    host.report(error);
  }
}

/** In the store's currency and the player's language. Currencies of the game have no sign: scenes draw one. `cost` may be the old one. */
export function priceOf(host: Host, option: PageOption, cost = option.cost): string {
  if (option.currencyId === 'FREE') return words(host, 'payments_free');
  if (option.currencyId !== 'MONEY') return price(cost);
  const details = host.get(products).get(option.mobileProductName);
  const hasNumbers = details?.cost && details.priceCurrencyCode;
  if (!hasNumbers && details?.price && cost === option.cost) return details.price;
  const [amount, currency] =
    hasNumbers && option.cost ? [(details.cost * cost) / option.cost, details.priceCurrencyCode] : [cost, option.currencyCode];
  const written = price(amount, currency);
  return written === price(amount) ? `${written} ${currency}` : written;
}
