import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { Refused } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { pageOf } from '../../../stand-in/sales.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { PaymentPageServer } from '../../../store/pages/server.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { paymentStandIn } from '../../../store/payments/stand-in.ts';
import { holdBonus, userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { PowerUp, type PowerUpModel, powerUpModel } from './api.ts';
import { powerUpModule } from './module.ts';
import { ProgressChanged } from './server.ts';
import { powerUp, powerUpStandIn } from './stand-in.ts';

function newServer(): GameServer {
  const server = new GameServer(powerUpStandIn, userBonusStandIn, paymentPageStandIn, paymentStandIn, currencyStandIn);
  server.change((player) => switchFor(player, { bexwoldPowerUp: true }));
  return server;
}

test('a machine that asks for a power-up hears how it stands, be it bought or free', async () => {
  const server = newServer();
  server.change((player) => {
    grant(player, [item(SkuId.GEMS, 100)]);
    holdBonus(player, 'MACHINE_FEATURE', [powerUp()]);
  });
  const { session } = await startGame([powerUpModule], server);
  const told: PowerUpModel[] = [];
  session.on(PowerUp.changed, (model) => told.push(model));
  const { bonusPageModel, paymentPageModel, progressModel } = await session.ask(PowerUp.state);
  expect([progressModel, paymentPageModel!.firstOption!.cost]).toEqual([undefined, 10]);

  session.publish(PowerUp.buy, bonusPageModel!.bonusId);
  await expect.poll(() => told.at(-1)?.progressModel).toEqual({ spinsLeft: 10, spins: 10 });
  expect(told.at(-1)!.bonusPageModel).toBeUndefined();
  session.publish(PowerUp.buy, { option: paymentPageModel!.firstOption!, sourceType: 'MACHINE_POWER_UP' });
  await expect.poll(() => told.at(-1)?.progressModel?.spinsLeft).toBe(20);
  for (const bet of [1000, 2000]) server.spin({ machine: 502, bet, win: 0 }); // no mission is played at the lower one
  await expect.poll(() => told.at(-1)?.progressModel?.spinsLeft).toBe(19);
});

test.each([
  { told: [{ id: 'bexwoldPowerUpRemainingSpins', amount: 4 }], progress: { spinsLeft: 4, spins: 10 } },
  { told: [{ id: 'bexwoldPowerUpSpinsCount', amount: 20 }], progress: { spinsLeft: 10, spins: 20 } },
  { told: [{ id: 'bexwoldMissions', amount: 1 }], progress: { spinsLeft: 10, spins: 10 } },
  { told: [{ id: 'bexwoldPowerUpRemainingSpins', amount: 0 }], progress: undefined },
])('a running power-up changes only by what the server tells of it: $told', async ({ told, progress }) => {
  const server = newServer();
  server.answer('power-up/state', () => ({ progress: { spinsLeft: 10, spins: 10 } }));
  const { session, say } = await startGame([powerUpModule], server);
  let shown = await session.ask(PowerUp.state);
  session.on(PowerUp.changed, (model) => void (shown = model));
  say(ProgressChanged.type, { bexwoldMissionProgress: told });
  await expect.poll(() => shown.progressModel).toEqual(progress);
});

test('a service that knows nothing of power-ups still sells them', async () => {
  const server = newServer();
  server.answer('power-up/state', () => Promise.reject(new Refused('power-up/state', 404, 404, 'There is no such path.')));
  const { session } = await startGame([powerUpModule], server);
  const { progressModel, bonusPageModel, paymentPageModel } = await session.ask(PowerUp.state);
  expect([progressModel, bonusPageModel, paymentPageModel?.firstOption.cost]).toEqual([undefined, undefined, 10]);
});

test('a machine whose first answer got lost hears how it stands a little later', async () => {
  const server = newServer();
  server.failOnce(PaymentPageServer.byTypes.path);
  const { session } = await startGame([powerUpModule], server);
  let shown = await session.ask(PowerUp.state);
  const atFirst = shown.paymentPageModel;
  session.on(PowerUp.changed, (model) => void (shown = model));
  await expect.poll(() => shown.paymentPageModel?.firstOption.cost).toBe(10);
  expect(atFirst).toBeUndefined();
});

test('the machine hears of the new price when a sale is over', async () => {
  const server = newServer();
  const { session } = await startGame([powerUpModule], server);
  const page = server.change((player) => pageOf(player, 'BEXWOLD_POWER_UP')!);
  const [option] = page.options;
  const onSale = { ...option, cost: 5, priceModifiers: [{ couponEndDate: clock.now() + minutes(5) }] };
  server.answerOnce(PaymentPageServer.byTypes.path, () => ({ pages: [{ ...page, options: [onSale] }] }));
  const { paymentPageModel } = await session.ask(PowerUp.state);
  const changed = session.next(PowerUp.changed);
  server.skip(minutes(6));
  expect([paymentPageModel?.firstOption.cost, (await changed).paymentPageModel?.firstOption.cost]).toEqual([5, 10]);
});

test('a model is empty until it has any content', () =>
  expect([powerUpModel(), powerUpModel({}, false), powerUpModel({ isInnerCircle: false })].map(({ isEmpty }) => isEmpty)).toEqual([
    true,
    true,
    false,
  ]));
