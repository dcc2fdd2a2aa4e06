import { expect, test, vi } from 'vitest';
import { startGame } from '../../../../framework/testkit.ts';
import { clock } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { days } from '../../../../stand-in/time.ts';
import { buy, type PurchaseFlowResult } from '../../../../store/api.ts';
import { bundlesStandIn } from '../../../../store/bundles/stand-in.ts';
import { dashPointsStandIn } from '../../../../store/dash-points/stand-in.ts';
import { PaymentPageServer } from '../../../../store/pages/server.ts';
import { paymentPageStandIn } from '../../../../store/pages/stand-in.ts';
import maxScenes from '../bar/dash-max.scene.ts';
import { buyDashMax } from '../bar/dash-max.ts';
// oxlint-disable-next-line import/no-unassigned-import -- sells the better tracks
import '../bar/stand-in.ts';
import { dashes, passDays } from '../pass/stand-in.ts';
import { dashesPass } from '../server.ts';
import { serverInNewSeason } from '../testkit.ts';
import offerScene from './offer.scene.ts';
import { showSeasonEndOffer } from './offer.ts';

vi.mock('../../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

test.each<[string, Pick<PurchaseFlowResult, 'outcome' | 'status'>, string]>([
  ['that is paid but on its way is not sold again', { outcome: 'pending', status: 'COMPLETED' }, 'pending'],
  ['that the player gives up leaves the offer open, without a word', { outcome: 'closed', status: 'CANCELED' }, 'offer'],
  ['that fails says so, and can be tried again', { outcome: 'failed', status: 'FAILED' }, 'failure, offer'],
])('a last-chance purchase %s', async (_, result, expected) => {
  const server = serverInNewSeason(dashPointsStandIn, bundlesStandIn, paymentPageStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 400)));
  const { session, tap, see, settle, tappable } = await startGame([], server, [offerScene]);
  vi.mocked(buy).mockResolvedValue({ ...result, transactionId: '', rewards: [] });
  session.start((me) => showSeasonEndOffer(me));
  await tap('buyBtn');
  await settle();
  const seen: string[] = [];
  if (result.outcome !== 'closed') {
    seen.push((await see('resultIcon')).state);
    await tap('scenePaymentResultPopup@.object#okBtn');
    await settle();
  }
  if (tappable().some((name) => name.endsWith('#buyBtn'))) seen.push('offer');
  expect(seen.join(', ')).toBe(expected);
});

test('the last chance shows what the best track has brought by then', async () => {
  const server = serverInNewSeason(dashPointsStandIn, bundlesStandIn, paymentPageStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 400)));
  const { session, see, settle } = await startGame([], server, [offerScene]);
  session.start((me) => showSeasonEndOffer(me));
  const { children } = await see('sceneDashMaxTriggeredOffer@.object#prizes');
  await expect.poll(() => children.length).toBeGreaterThan(0);
  await settle();
  expect(children).not.toEqual([]);
});

test.each<[string, (me: Host) => Promise<unknown>, string]>([
  ['the last chance', showSeasonEndOffer, 'buyBtn'],
  ['the better tracks', (me) => buyDashMax(me, 'UNKNOWN'), 'buyBtnMoreOffers'],
])('an offer of %s that is open when its season ends sells nothing any more, and says why', async (_, offer, button) => {
  const server = serverInNewSeason(dashPointsStandIn, bundlesStandIn, paymentPageStandIn);
  server.change((player) => ((player.level = 30), dashes.addPoints(player, 400)));
  const { session, tap, see, tappable } = await startGame([], server, [offerScene, ...maxScenes]);
  await session.ask(dashesPass);
  const offered = session.run(offer);
  await see(button);
  server.skip(days(passDays));
  await tap('sceneGenericPopup@.object#leftBtn');
  await offered;
  expect(tappable()).toEqual([]);
});

test.each<[string, (player: Player) => unknown, leftDays: number, reads: string]>([
  ['in mid-season says only that nothing is for sale', () => {}, 7, 'sceneGeneralErrorPopup@.object#okBtn'],
  ['late in a season says that it ends', () => {}, 1, 'sceneGenericPopup@.object#leftBtn'],
  ['is silent where the best track has just been bought elsewhere', (player) => dashes.buy(player, 'PAID_PLUS'), 7, ''],
])('a store without better tracks %s', async (_, given, leftDays, reads) => {
  const server = serverInNewSeason(dashPointsStandIn, bundlesStandIn, paymentPageStandIn);
  server.answer(PaymentPageServer.byTypes.path, () => ({ pages: [] }));
  const { endsAt } = server.change((player) => ((player.level = 30), dashes.mine(player).season));
  server.skip(endsAt - clock.now() - days(leftDays));
  const { session, tap } = await startGame([], server, []);
  await session.ask(dashesPass);
  vi.spyOn(server.pushed, 'emit').mockReturnValue();
  server.change(given);
  const asked = session.run((me) => buyDashMax(me, 'UNKNOWN'));
  if (reads) await tap(reads);
  expect([await asked, session.get(dashesPass).value?.purchasedType]).toEqual(reads ? [false, 'FREE'] : [true, 'PAID_PLUS']);
});
