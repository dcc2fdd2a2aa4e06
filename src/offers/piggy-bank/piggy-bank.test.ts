import { afterEach, expect, test, vi } from 'vitest';
import { offer } from '../../framework/screen/outlets.ts';
import { GameServer, isStranger, startGame } from '../../framework/testkit.ts';
import { PiggyBankOutlet } from '../../lobby/top-bar/api.ts';
import { clock } from '../../runtime/clock.ts';
import { wallet } from '../../runtime/wallet.ts';
import { deliver, ordersOn } from '../../stand-in/sales.ts';
import { days, hours } from '../../stand-in/time.ts';
import { buy } from '../../store/api.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { coinsBoughtFor } from '../../store/packs/stand-in.ts';
import { coinsWorth } from '../../store/packs/testkit.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { buysFrom } from '../../store/testkit.ts';
import { membershipOf } from '../loyalty/stand-in.ts';
import { PiggyBank } from './api.ts';
import { piggyBank } from './bank.ts';
import { piggyBankModule } from './module.ts';
import { PiggyServer } from './server.ts';
import { PiggyNotes } from './settings.ts';
import { capacity, piggiesOf, piggyStandIn } from './stand-in.ts';

vi.mock('../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));
afterEach(() => void vi.useRealTimers());

async function play(level: number, given: (piggies: ReturnType<typeof piggiesOf>) => unknown = () => {}) {
  const server = new GameServer(piggyStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => ((player.level = level), given(piggiesOf(player))));
  const game = await startGame([piggyBankModule], server);
  const { session } = game;
  session.get(PiggyNotes).HasSeenPiggyTutorial = true;
  offer(session, PiggyBankOutlet, game.screen);
  await game.see('iconRibbon');

  vi.mocked(buy).mockImplementation(async (...purchase) => {
    const bought = await buysFrom(server)(...purchase);
    await session.ask(PiggyServer.info); // any answer tells the new balance
    return bought;
  });
  const bought: string[] = [];
  session.on(PiggyBank.piggyBought, ({ piggyId }) => bought.push(piggyId));
  const stateOf = async (id: string) => (await game.see(id)).state;
  return { ...game, server, bought, stateOf };
}

test('spins fill the piggy; it breaks on the fourth tap, and only then the balance shows its coins', async () => {
  const { session, server, see, tap, bought, stateOf } = await play(1);
  for (const kind of ['spin', 'spin', 'freeSpin', 'spin'] as const) server.spin({ kind });
  await tap('piggyBtn');
  await expect.poll(async () => (await see('amountTxt')).text).toBe('1,530,000');

  await tap('buyBtn');
  for (const _ of [1, 2, 3]) await tap('btnPiggy');
  expect([await stateOf('singlePiggy'), session.get(wallet).shown, bought]).toEqual(['ShowThirdClick', 1_000_000, ['coins']]);
  await tap('btnPiggy');
  await expect.poll(() => session.get(wallet).shown).toBe(2_530_000);
  expect(server.change((player) => piggiesOf(player).coins.points)).toBe(0);
});

test.skipIf(isStranger('silent'))('a piggy that is broken on another device is empty here at once, at its price of now', async () => {
  const { session, server, tap, see } = await play(1, ({ coins }) =>
    Object.assign(coins, { points: capacity, fullSince: clock.now() - days(2) }),
  );
  await tap('piggyBtn');
  const sold = async () => [(await see('amountTxt')).text, session.get(piggyBank).value.piggies[0]!.option?.cost];
  await expect.poll(sold).toEqual(['4,500,000', 1.99]);
  server.change((player) => void deliver(player, ordersOn(player, 'PIGGY_BANK')[0]!));
  await expect.poll(sold).toEqual(['1,500,000', 2.99]);
});

test('each piggy holds what its price buys in the store, also an empty one, and of the best customers', () => {
  const server = new GameServer(piggyStandIn);
  const worth = server.change((player) => {
    player.level = 20;
    membershipOf(player).points = 500_000;
    return ordersOn(player, 'PIGGY_BANK').map((order) => coinsWorth(player, order) / coinsBoughtFor(player, Math.round(order.cost)));
  });
  expect(worth).toEqual([1, 1, 1]);
});

test('a purchase that is not delivered breaks nothing, and can be tried again', async () => {
  const { tap, bought } = await play(1);
  vi.mocked(buy).mockResolvedValueOnce({ outcome: 'pending', status: 'COMPLETED', transactionId: '', rewards: [] });
  await tap('piggyBtn');
  await tap('buyBtn');
  expect(bought).toEqual([]);
  await tap('buyBtn');
  await expect.poll(() => bought).toEqual(['coins']);
});

test('a bundle is announced even if the player leaves before all of it is broken', async () => {
  const { session, see, tap, bought } = await play(8);
  await tap('piggyBtn');
  const pictures = await Promise.all(['bundledCards', 'bundledCoins', 'bundledGems'].map((id) => see(id)));
  await expect.poll(() => pictures.map(({ visible }) => visible)).toEqual([false, true, true]);
  await tap('bundleBtn');
  await tap('btnPiggy');
  await tap('closeBtn');
  await expect.poll(() => [bought, session.get(wallet).shown]).toEqual([['coins', 'gems'], 2_710_000]);
});

test('a piggy that is coming soon is for sale when its time has come', async () => {
  const { server, see, tap } = await play(12, (piggies) => (piggies.weekBegan -= days(6)));
  server.answer('piggy/info', async () => ({ piggies: [await server.ask(PiggyServer.update, { piggyId: 'cards' })] }));
  await tap('piggyBtn');
  await expect.poll(async () => (await see('comingSoonContent')).visible).toBe(true);
  server.skip(days(1));
  await expect.poll(async () => (await see('nameItem')).text).toBe('piggy_name_cards');
});

test('piggies that were broken too often today have no price, and nobody asks for one', async () => {
  const { server, see, tap } = await play(1, ({ coins }) => (coins.breaks = [1, 2, 3].map(() => clock.now())));
  await tap('piggyBtn');
  await expect.poll(async () => (await see('piggyLimitTxt')).visible).toBe(true);
  expect(server.calls.filter((path) => path.endsWith('pages'))).toEqual([]);
});

test('the arena tells of promotions, of a piggy that leaves and of its rules, then shows what was asked for', async () => {
  const { session, tap, see } = await play(12, (piggies) => {
    piggies.weekBegan -= days(4.5);
    piggies.cards.points = 45;
    piggies.coins.moreUntil = clock.now() + hours(1);
  });
  session.get(PiggyNotes).HasSeenPiggyTutorial = false;
  session.publish(PiggyBank.openProgressInfo, { piggyId: 'cards' });
  for (const button of ['okBtn', 'skipBtn', 'arrowNextBtn', 'sceneTutorial@.object#closeBtn']) await tap(button);
  expect((await see('infoProgressTxt')).text).toBe('piggy_info_next');
  expect(await see('infoProgress')).toHaveProperty('value', 0.45);
});

test('a full coins piggy calls with a popup, the others with a tip', async () => {
  const { session, server, see, tap } = await play(8, ({ coins, gems }) => ([coins.points, gems.points] = [capacity - 1, capacity - 1]));
  const tips: string[] = [];
  session.on(PiggyBank.maxOutTooltipShowStarted, ({ piggyId }) => tips.push(piggyId));
  server.spin();
  await tap('sceneMaxedOut@.object#closeBtn');
  await see('tooltipText');
  expect(tips).toEqual(['gems']);
});

test('the icon shows each ribbon of each piggy in turn; a coupon hides the badge of a promotion', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { settle, stateOf } = await play(8, ({ coins, gems }) => {
    Object.assign(coins, { moreUntil: clock.now() + hours(1) });
    Object.assign(gems, { points: capacity, hasCoupon: true, moreUntil: clock.now() + hours(1), fasterUntil: clock.now() + hours(1) });
  });
  const seen: string[] = [];
  for (const ms of [0, 6000, 3000, 3000]) {
    await vi.advanceTimersByTimeAsync(ms);
    await settle();
    seen.push(`${await stateOf('iconRibbon')} ${await stateOf('iconBadge')}`);
  }
  expect(seen).toEqual(['None extraReward', 'MaxOut coupon', 'FillsUpFaster coupon', 'None extraReward']);
});
