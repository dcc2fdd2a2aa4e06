import type { Host } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import type { PageOption } from './page.ts';
import { askForPaymentPage } from './service.ts';

/** Whether the server still sells it. As long as it doesn't answer, it does. */
export async function isOnSale(host: Host, { paymentPageType, optionId }: PageOption): Promise<boolean> {
  try {
    const page = await askForPaymentPage(host, paymentPageType);
    return page?.options.some((one) => one.optionId === optionId) ?? false;
  } catch (error) {
    if (error instanceof Ended) throw error;
    return true;
  }
}
