import { onTestFinished, vi } from 'vitest';
import { stores } from '../../local/device/store/stores.ts';
import { type Sale, Till } from '../../local/device/store/till.ts';
import { deliver, ordersOn } from '../stand-in/sales.ts';
import type { GameServer } from '../stand-in/testkit.ts';
import type { buy } from './api.ts';
import { InternalPaymentServer, PaymentServer } from './payments/server.ts';

/** What the server has charged doesn't come, and whoever asks hears that it is being worked on. */
export function deliversNothing(server: GameServer): void {
  for (const { path } of [InternalPaymentServer.update, PaymentServer.status]) server.answer(path, () => ({ status: 'AT_WORK' }));
}

/** A purchase that succeeds at once: `vi.mocked(buy).mockImplementation(buysFrom(server))`. */
export const buysFrom =
  (server: GameServer): typeof buy =>
  async (_, { paymentPageType, optionId }) => {
    const rewards = server.change((player) => {
      const order = ordersOn(player, paymentPageType).find((one) => one.optionId === optionId);
      return deliver(player, order!);
    });
    return { outcome: 'delivered', status: 'COMPLETED', transactionId: 'ticket', rewards };
  };

/** The device's store, where every purchase succeeds at once. Gives all that was paid there. */
export function openTill(): readonly string[] {
  const paid: string[] = [];
  let sales: readonly Sale[] = [];
  const till = new Till({
    name: 'Store',
    currency: 'USD',
    sales: { get: () => sales, set: (all) => void (sales = all) },
    ask: async ({ productId }) => (paid.push(productId), 'success'),
    crash() {},
    newId: () => `order ${paid.length}`,
  });
  vi.stubGlobal('plugins', stores.guest[1](till));
  onTestFinished(() => void vi.unstubAllGlobals());
  return paid;
}
