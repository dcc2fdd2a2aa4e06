import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { skuOf } from '../rewards/sku.ts';
import { newPayment, rewardsOfPayment } from './payment.ts';
import { successively } from './recovery.ts';
import { TransactionStatus } from './server.ts';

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

test('an answer is understood with the details of the transaction inside it or beside its status', () => {
  const info = { transactionTicket: '7', paymentPageId: 12 };
  const answers = [{ transactionInfo: info }, info, { transactionInfo: null }].map((answer) => TransactionStatus(answer));
  expect(answers.map(({ transactionInfo }) => transactionInfo.transactionTicket)).toEqual(['7', '7', '']);
});

test.each([
  ['as the server names it', { additionalInfo: { rewards: [skuOf(1, 7)] } }, [skuOf(2, 5)], [skuOf(1, 7)]],
  ['as it was sold, where the server only says that it is paid', {}, [skuOf(2, 5)], [skuOf(2, 5)]],
  ['its main item, of one that another device has begun', { skuId: 1, purchaseSpecificInfo: { paymentQuantity: 7 } }, [], [skuOf(1, 7)]],
])('a purchase brings %s', (_, answer, benefits, rewards) => {
  const transactionStatusResponse = TransactionStatus({ status: 'COMPLETED', ...answer });
  expect(rewardsOfPayment(newPayment('', { benefits, transactionStatusResponse }))).toEqual(rewards);
});
