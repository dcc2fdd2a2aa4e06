import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { type Device, IDevice } from '../../net/device.ts';
import { INetwork } from '../../net/network.ts';
import { provide } from '../../runtime/inject.ts';
import { Signal } from '../../runtime/signal.ts';
import { SkuId, skuOf } from '../rewards/api.ts';
import { newPayment } from './payment.ts';
import { PaymentResultPopup, receiptOf, showSuccessPopup } from './popups.ts';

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
