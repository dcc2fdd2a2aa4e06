import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { newPayment } from './payment.ts';
import { successively } from './recovery.ts';

test('each recovered ticket is told once and in turn; one that has failed may come again', async () => {
  const { session } = await startGame([], new GameServer());
  const log: string[] = [];
  const recover = successively(session, async ({ productName }) => {
    log.push(productName);
    await session.delay(0);
    if (productName === 'fails') throw new Error('No popup');
    log.push('told');
  });
  const deliveries = Object.entries({ first: 'A', twice: 'A', fails: 'B', again: 'B' });
  await Promise.allSettled(deliveries.map(([name, transactionId]) => recover(newPayment(name, { transactionId, currencyId: 'MONEY' }))));
  expect(log).toEqual(['first', 'told', 'fails', 'again', 'told']);
});
