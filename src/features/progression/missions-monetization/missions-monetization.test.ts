import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { InAppActions } from '../../../lobby/actions/api.ts';
import { OffersServer } from '../../../offers/personal-offers/server.ts';
import { personalOffersStandIn } from '../../../offers/personal-offers/stand-in.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { Bought } from '../../../stand-in/events.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import { dayEndsIn, dayNumber, days, hours } from '../../../stand-in/time.ts';
import { MissionsCenter, missionsItems } from '../missions-center/api.ts';
import { missionsCenterModule } from '../missions-center/module.ts';
import { missionsMonetizationModule } from './module.ts';
import { missionsMonetizationStandIn } from './stand-in.ts';

async function play(lastsMs?: number) {
  const server = new GameServer(missionsMonetizationStandIn);
  const item = { id: 'chest', assetId: 'a', inAppId: 'poster', expirationTime: lastsMs };
  if (lastsMs) server.answer('missions-monetization/items', () => ({ items: [item] }));
  const game = await startGame([missionsCenterModule, missionsMonetizationModule], server);
  return { ...game, server, missions: () => game.session.get(missionsItems).all.length };
}

test('an offer that is checked opens its message', async () => {
  const { session, tap } = await play(60_000);
  const opened: string[] = [];
  answer(InAppActions, { open: (_, { inAppId }) => void opened.push(inAppId) })(session);
  await skipTutorial(session, 'missions-center', 'Local');
  session.publish(MissionsCenter.open);
  await tap('checkItBtn');
  await expect.poll(() => opened).toEqual(['poster']);
});

test('the offer goes when it is bought', async () => {
  const { server, missions } = await play();
  await expect.poll(missions).toBe(1);
  server.raise(Bought, { pageType: 'MISSIONS_OFFER', optionId: 1, currency: 'MONEY', cost: 4.99, items: [] });
  await expect.poll(missions).toBe(0);
});

test('the offer goes when its time is up, and the server hears of it', async () => {
  const { server, missions } = await play(400);
  await expect.poll(() => server.calls.filter((path) => path.endsWith('processed'))).toHaveLength(1);
  await expect.poll(missions).toBe(0);
});

test('the chest of the day can be bought once, until the next one comes', async () => {
  const server = new GameServer(personalOffersStandIn);
  const endOfTomorrow = (dayNumber() + 2) * days(1);
  const lookAt = async (leftMs: number) => {
    server.skip(endOfTomorrow - leftMs - clock.now());
    const { offer } = await server.ask(OffersServer.triggerByTemplate, { templateId: 'captainsChest' });
    return offer && Math.round(offer.timeToFinishInSec / 60);
  };
  const left = [await lookAt(hours(5)), await lookAt(hours(2))];
  server.change((player) => deliver(player, ordersOn(player, 'MISSIONS_OFFER')[0]!));
  expect([...left, await lookAt(hours(1)), await lookAt(-hours(1))]).toEqual([300, 120, undefined, 23 * 60]);
});

test("a chest that is paid after midnight leaves the new day's for sale", async () => {
  const server = new GameServer(personalOffersStandIn);
  const triggered = () => server.ask(OffersServer.triggerByTemplate, { templateId: 'captainsChest' });
  await triggered();
  const order = server.change((player) => ordersOn(player, 'MISSIONS_OFFER')[0]!);
  server.skip(dayEndsIn());
  server.change((player) => deliver(player, order));
  expect((await triggered()).offer).toBeDefined();
});

test('the chest has twice the coins that the store gives for its price', async () => {
  const server = new GameServer(personalOffersStandIn);
  await server.ask(OffersServer.triggerByTemplate, { templateId: 'captainsChest' });
  const amounts = server.change((player) => {
    player.level = 60;
    const sold = [...ordersOn(player, 'COINS_V2'), ...ordersOn(player, 'MISSIONS_OFFER')].filter(({ cost }) => cost === 4.99);
    return sold.map(({ items }) => items[0]!.skuData.amount!);
  });
  expect(amounts[1]).toBe(2 * amounts[0]!);
});
