import { expect, test, vi } from 'vitest';
import { startModule } from '../../framework/feature.ts';
import { boundInterruptions, holdInterruptions, interrupt } from '../../framework/screen/interrupt.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { IUIFactory } from '../../framework/views/view.ts';
import { IGameSession } from '../../net/session.ts';
import { provide } from '../../runtime/inject.ts';
import { Ended } from '../../runtime/life.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { IGamerSettings, settingsInMemory } from '../../runtime/settings.ts';
import { Signal } from '../../runtime/signal.ts';
import { wallet } from '../../runtime/wallet.ts';
import { Bought } from '../../stand-in/events.ts';
import { item } from '../../stand-in/inventory.ts';
import { sells } from '../../stand-in/sales.ts';
import { buy, recoveredPayments } from '../api.ts';
import { currencyStandIn } from '../balance/stand-in.ts';
import { bundlesStandIn } from '../bundles/stand-in.ts';
import { dashPointsStandIn } from '../dash-points/stand-in.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { paymentPageStandIn } from '../pages/stand-in.ts';
import { payments } from '../payments/module.ts';
import type { Payment } from '../payments/payment.ts';
import { paymentStandIn } from '../payments/stand-in.ts';
import { openTill } from '../testkit.ts';
import { UnlockedPopup } from '../unlock/announce.ts';
import { purchaseBar } from './module.ts';

await import('./stand-in.ts'); // its prizes
// The option's own 500 coins differ from the bar's prize, so the balance tells which of the two
// has been shown.
sells('COINS_V2', [{ cost: 99.99, items: [item(SkuId.COINS, 500)] }]);

test('the coins of the bar wait for their popup, which follows the receipt in the same room, whatever has been shown there', async () => {
  openTill();
  const server = new GameServer(paymentPageStandIn, paymentStandIn, currencyStandIn, dashPointsStandIn, bundlesStandIn);
  const { session, tap, see, leaveLobby } = await startGame([payments, purchaseBar], server);
  session.scope.add(provide(IGameSession, () => ({ renewed: new Signal() }) as unknown as IGameSession));
  boundInterruptions(session);
  leaveLobby();
  // An earlier popup is shown and closed in the same room, so the receipt and the prizes don't
  // come to a fresh one.
  const news = interrupt(session, { rank: 'news', in: ['GAME'] }, (me) => me.show(UnlockedPopup, UnlockedPopup.example!));
  await tap('okBtn');
  await news;

  const purse = session.get(wallet);
  const { firstOption } = (await getPaymentPageByType(session, 'COINS_V2'))!;
  // Not awaited yet: the receipt has to be collected by the tap below while the purchase is still
  // running.
  const bought = buy(session, firstOption, { source: 'UNKNOWN' });
  await tap('scenePurchasePopup@.object#collectBtn');
  await bought;
  await see('sceneWinningPopup@.object#okBtn');
  // The 500 bought coins are in, while the 5,000,000 are held back as long as the prize popup is
  // open.
  expect(purse.shown).toBe(1_000_500);
  await tap('sceneWinningPopup@.object#okBtn');
  await expect.poll(() => purse.shown).toBe(6_000_500);
});

test('a popup that cannot be shown keeps no coins back', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(dashPointsStandIn, bundlesStandIn);
  const { session, settle } = await startGame([purchaseBar], server);
  await settle();
  // Scenes fail only from here on, after the start has settled, so the failure hits the prize
  // popup and not the start.
  const build = vi.spyOn(session.get(IUIFactory), 'create').mockRejectedValue(new Error('No scene'));
  server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency: 'MONEY', cost: 99.99, items: [] });
  // Waits until a scene was really asked for; the balance alone would not show that a popup had
  // been tried.
  await expect.poll(() => build.mock.calls.length).toBeGreaterThan(0);
  await expect.poll(() => session.get(wallet).shown).toBe(6_000_000);
});

test('an app that was closed before the player read of the prizes tells of them with the recovered payment', async () => {
  // Server and settings live outside `openApp`, so the second start finds what the first one left.
  const server = new GameServer(dashPointsStandIn, bundlesStandIn);
  const buyNow = () => server.raise(Bought, { pageType: 'COINS_V2', optionId: 1, currency: 'MONEY', cost: 99.99, items: [] });
  const device = settingsInMemory();
  async function openApp() {
    // Starts without modules, so that the shared settings are in place before the purchase bar
    // runs.
    const app = await startGame([], server);
    app.session.scope.add(provide(IGamerSettings, () => device));
    await startModule(app.session, purchaseBar);
    await app.settle();
    return app;
  }
  const before = await openApp();
  holdInterruptions(before.session); // the payment is still under way
  buyNow();
  await before.settle();
  before.session.end();

  const { session, tap } = await openApp();
  // The signal itself is what counts here, so an empty object does for the payment.
  session.get(recoveredPayments).emit({} as Payment);
  await tap('sceneWinningPopup@.object#okBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(6_000_000);
});

test('prizes of a payment that the next start of the app brings to its end follow its receipt, once', async () => {
  openTill();
  const server = new GameServer(paymentPageStandIn, paymentStandIn, currencyStandIn, dashPointsStandIn, bundlesStandIn);
  const device = settingsInMemory();
  async function openApp() {
    const app = await startGame([], server);
    app.session.scope.add(provide(IGamerSettings, () => device));
    app.session.scope.add(provide(IGameSession, () => ({ renewed: new Signal() }) as unknown as IGameSession));
    await startModule(app.session, purchaseBar);
    await startModule(app.session, payments);
    return app;
  }
  const { session: closed } = await openApp();
  // The app ends in the middle of the payment's update request, so `buy` is cut off with Ended and
  // the next start has to finish the payment.
  server.answerOnce('payment-providers/public/{providerId}/transaction/update', () => {
    closed.end();
    throw new Error('Closed');
  });
  const { firstOption } = (await getPaymentPageByType(closed, 'COINS_V2'))!;
  await expect(buy(closed, firstOption, { source: 'UNKNOWN' })).rejects.toBeInstanceOf(Ended);

  const { session, tap, staysAway } = await openApp();
  await tap('scenePurchasePopup@.object#collectBtn');
  await tap('sceneWinningPopup@.object#okBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(6_000_500);
  // Neither button may come back, or the receipt or the prizes would be told twice.
  expect([await staysAway('okBtn'), await staysAway('collectBtn')]).toEqual([true, true]);
});
