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
