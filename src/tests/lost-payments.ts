import type { GameServer } from '../framework/testkit.ts';
import { Unreachable } from '../runtime/server.ts';
import { Bought, hears } from '../stand-in/events.ts';
import { operators } from '../stand-in/operators.ts';
import { InternalPaymentServer } from '../store/payments/server.ts';

operators({ config: { payments: { status_attempts: 0 } } });

const { path } = InternalPaymentServer.update;
const lose = () => Promise.reject(new Unreachable(path));

/** What goes wrong with the next payment. */
export const troubles: Readonly<Record<string, (server: GameServer) => void>> = {
  'the answer gets lost': (server) => server.meanwhile(path, lose),
  'the request gets lost': (server) => server.failOnce(path),
  'the server is still at work': (server) => server.answerOnce(path, () => ({ status: 'IN_PROCESS' })),
  'the server says no': (server) => server.answerOnce(path, () => ({ status: 'DUPLICATE' })),
};

/** Orders that were paid and delivered, which the server does at once. */
export const orders = { paid: 0, forMoney: 0 };
hears(Bought, (_, { currency }) => {
  orders.paid++;
  if (currency === 'MONEY') orders.forMoney++;
});
