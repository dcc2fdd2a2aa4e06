import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { type Device, IDevice } from '../../net/device.ts';
import { INetwork } from '../../net/network.ts';
import { IGameSession } from '../../net/session.ts';
import { provide } from '../../runtime/inject.ts';
import { Signal } from '../../runtime/signal.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { sells } from '../../stand-in/sales.ts';
import { buy } from '../api.ts';
import { balances } from '../balance/module.ts';
import { currencyStandIn } from '../balance/stand-in.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { paymentPageStandIn } from '../pages/stand-in.ts';
import { SkuId, skuOf } from '../rewards/api.ts';
import { deliversNothing } from '../testkit.ts';
import { Payments } from './events.ts';
import { payments } from './module.ts';
import { paymentService } from './payment-service.ts';
import { newPayment } from './payment.ts';
import { PaymentResultPopup, receiptOf, showSuccessPopup } from './popups.ts';
import { PaymentServer } from './server.ts';
import { paymentStandIn } from './stand-in.ts';

afterEach(() => void vi.useRealTimers());

test('a purchase that only a new start completes gets one, also in an app that does not restart', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { session, tap, see } = await startGame([], new GameServer());
  const restart = vi.fn<() => void>();
  session.scope.add(
    provide(IDevice, () => ({ restart }) as unknown as Device),
    provide(INetwork, () => ({ isOnline: true, isThere: true, changed: new Signal() })),
  );
  session.start((me) => me.show(PaymentResultPopup, { is: 'couldNotBeCompleted' }));
  await tap('okBtn');
  await see('percentTxt');
  expect([restart.mock.calls.length, session.ended]).toEqual([1, false]);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(session.ended).toBe(true);
});

test.each([
  ['FREE', 'payments_present'],
  ['GEMS', 'payments_confirmed'],
] as const)('what was paid with %s is told as %s', async (currencyId, line) => {
  const { session, see } = await startGame([], new GameServer());
  const payment = newPayment('', { currencyId, benefits: [skuOf(SkuId.GIFT_CARDS_CAP, 5)] });
  session.start((me) => showSuccessPopup(me, receiptOf(payment), false));
  expect((await see('confirmationTxt')).text).toBe(line);
});

sells('COINS_V2', [
  { cost: 5, currency: 'GLIM_BUCKS', items: [item(SkuId.COINS, 500), item(SkuId.GEMS, 7), item(SkuId.GLIM_CLUB_POINTS, 3)] },
]);
test('whoever pays with bucks reads all that they have bought', async () => {
  const server = new GameServer(paymentPageStandIn, paymentStandIn, currencyStandIn);
  server.change((player) => void grant(player, [item(SkuId.GLIM_BUCKS, 10)]));
  const { session, read } = await startGame([balances, payments], server);
  session.scope.add(provide(IGameSession, () => ({ renewed: new Signal() }) as unknown as IGameSession));
  const { firstOption } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  session.start((me) => buy(me, firstOption, { source: 'IN_APP' }));
  expect([await read('mainBenefitTxt'), await read('boxTxt')]).toEqual(['payments_plus', '3']);
});

test('that a purchase is on its way is told until it has come: then its receipt is there', async () => {
  const server = new GameServer(paymentPageStandIn, paymentStandIn, currencyStandIn);
  server.change((player) => void grant(player, [item(SkuId.GLIM_BUCKS, 10)]));
  const { session, read, tappable, settle } = await startGame([balances, payments], server);
  session.scope.add(provide(IGameSession, () => ({ renewed: new Signal() }) as unknown as IGameSession));
  deliversNothing(server);
  const { firstOption } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  const bought = buy(session, firstOption, { source: 'IN_APP' });
  expect(await read('descriptionTxt')).toBe('payments_pending');
  const isThere = () => tappable().some((name) => name.endsWith('scenePaymentResultPopup@.object#okBtn'));
  await expect.poll(isThere).toBe(true);
  session.publish(Payments.purchaseRecovered, newPayment('', { currencyId: 'MONEY' })); // another one
  await settle();
  expect(isThere()).toBe(true);
  server.answer(PaymentServer.status.path, () => ({ status: 'COMPLETED' }));
  await session.get(paymentService).recover();
  expect((await bought).outcome).toBe('pending');
  expect(await read('mainBenefitTxt')).toBe('payments_plus');
});
