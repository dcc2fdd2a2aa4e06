import { onTestFinished, vi } from 'vitest';
import { stores } from '../../local/device/store/stores.ts';
import { type Sale, Till } from '../../local/device/store/till.ts';
import type { SignedBilling } from '../store/billing/plugins.ts';
import { prices } from './one-currency.ts';

/** The store of the device, in which somebody else pays later: a parent who is asked, or the player at a cash desk. Until the test ends, all is sold there. */
export class SlowStore {
  /** How often it has asked for money. */
  sheets = 0;
  readonly #waiting: (() => Promise<void>)[] = [];

  constructor() {
    let sales: readonly Sale[] = [];
    let tell: Parameters<SignedBilling['onPurchase']>[0] = () => {};
    const till = new Till({
      name: 'Store',
      currency: 'USD',
      sales: { get: () => sales, set: (all) => void (sales = all) },
      ask: async () => 'success',
      crash() {},
      newId: () => `order ${this.sheets}`,
    });
    const { webPayments } = stores.guest[1](till);
    const buy: SignedBilling['buy'] = async (productId, order) => {
      this.sheets++;
      this.#waiting.push(async () => {
        const answer = await webPayments!.buy(productId, order);
        if (answer.code === 'OK') tell(answer.report);
      });
      return { code: 'PENDING' };
    };
    vi.stubGlobal('plugins', { webPayments: { ...webPayments, buy, onPurchase: (call: typeof tell) => void (tell = call) } });
    prices.are = 'MONEY';
    onTestFinished(() => {
      vi.unstubAllGlobals();
      prices.are = 'GEMS';
    });
  }

  /** All that was ordered is paid for now. */
  async pay(): Promise<void> {
    for (const pay of this.#waiting.splice(0)) await pay();
  }
}
